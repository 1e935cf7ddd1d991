using Silk.NET.OpenGL;

namespace Zell.Engine.Desktop;

/// <summary>How long the graphics card draws. Its answers come some frames later, so that nobody waits for them.</summary>
public sealed unsafe partial class GraphicsDevice
{
    private readonly uint[] timers = new uint[4];
    private int timedFrames;

    /// <summary>Milliseconds of one of the last frames; 0 while nothing is known.</summary>
    public float DrawingTime { get; private set; }

    /// <summary>What is drawn until <see cref="EndTiming"/> is measured.</summary>
    public void BeginTiming()
    {
        ref var timer = ref timers[timedFrames % timers.Length];
        if (timer == 0)
        {
            timer = Gl.GenQuery();
        }
        else
        {
            Gl.GetQueryObject(timer, QueryObjectParameterName.ResultAvailable, out int isKnown);
            if (isKnown != 0)
            {
                Gl.GetQueryObject(timer, QueryObjectParameterName.Result, out uint nanoseconds);
                DrawingTime = nanoseconds / 1e6f;
            }
        }

        Gl.BeginQuery(QueryTarget.TimeElapsed, timer);
    }

    public void EndTiming()
    {
        Gl.EndQuery(QueryTarget.TimeElapsed);
        timedFrames++;
    }
}
