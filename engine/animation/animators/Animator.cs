using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Animation;

/// <summary>
/// Moves a figure as its controller says, by numbers, conditions and triggers that others set. The jobs then change the pose, in
/// their order. It goes on without a window.
/// </summary>
[UpdateOrder(-900)]
public sealed class Animator : Behaviour
{
    private readonly Dictionary<int, float> parameters = [];
    private readonly HashSet<int> triggers = [];
    private readonly HashSet<int> taken = [];
    private readonly List<IPoseJob> jobs = [];
    private AnimatorPose? pose;
    private LayerPlayer[] layers = [];

    public AnimatorController? Controller { get; set; }

    /// <summary>Whether it can play; what is set before is kept for then.</summary>
    public bool IsInitialised => pose is not null;

    public int LayerCount => layers.Length;

    /// <summary>The number under which a name is set: always above zero, and the same in every run.</summary>
    public static int ParameterId(string name) => Math.Max(1, (int)(Fnv.Hash64(name) & int.MaxValue));

    public void SetFloat(int id, float value) => parameters[id] = value;

    public void SetFloat(string name, float value) => SetFloat(ParameterId(name), value);

    public float GetFloat(int id) => parameters.GetValueOrDefault(id);

    public void SetBool(int id, bool value) => parameters[id] = value ? 1 : 0;

    public void SetBool(string name, bool value) => SetBool(ParameterId(name), value);

    public bool GetBool(int id) => GetFloat(id) != 0;

    /// <summary>It stays set until a transition takes it.</summary>
    public void SetTrigger(int id) => triggers.Add(id);

    public void SetTrigger(string name) => SetTrigger(ParameterId(name));

    public void SetLayerWeight(int layer, float weight) => layers[layer].Weight = weight;

    /// <summary>What the figure is doing in a layer.</summary>
    public AnimatorStateInfo GetState(int layer) => layers[layer].Info;

    /// <summary>The behaviours of that kind on all states, as this animator has them.</summary>
    public IEnumerable<T> GetStateBehaviours<T>()
    {
        Initialise();
        return layers.SelectMany(layer => layer.Behaviours).OfType<T>();
    }

    /// <summary>Lets a job change these bones after all clips. Each frame it finds them as the clips have left them.</summary>
    public void AddJob(IPoseJob job, params ReadOnlySpan<Transform> bones)
    {
        Initialise();
        foreach (var bone in bones)
        {
            pose!.Keep(bone);
        }

        jobs.Add(job);
    }

    /// <summary>Plays a clip over all that the figure does. The end of it stays until what is returned is disposed of.</summary>
    public IDisposable Play(AnimationClip clip)
    {
        Initialise();
        var layer = new AnimatorLayer { Name = clip.Name, States = [new AnimatorState { Name = clip.Name, Clip = clip }] };
        layers = [.. layers, new LayerPlayer(this, layer, layers.Length, pose!)];
        return new PlayedClip(this, layers[^1]);
    }

    /// <summary>Everybody has woken up by now, also who puts the figure together.</summary>
    protected override void OnEnable() => Initialise();

    protected override void OnStart()
    {
        for (var i = 0; i < layers.Length; i++)
        {
            layers[i].Begin();
        }
    }

    /// <summary>After the updates, as those set what it goes by; before the late ones, which follow the figure.</summary>
    protected override void OnLateUpdate()
    {
        var deltaTime = Runtime.Current.Time.DeltaTime;
        pose!.Reset();
        foreach (var layer in layers)
        {
            layer.Play(deltaTime, pose);
        }

        foreach (var trigger in taken)
        {
            triggers.Remove(trigger);
        }

        taken.Clear();
        pose.Apply();
        for (var i = 0; i < jobs.Count; i++)
        {
            jobs[i].Process(deltaTime);
        }
    }

    /// <summary>A trigger counts for all layers of the frame in which the first one takes it.</summary>
    internal bool Meets(TransitionPlan transition)
    {
        if ((transition.Trigger != 0 && !triggers.Contains(transition.Trigger))
            || (transition.If != 0 && !GetBool(transition.If))
            || (transition.IfNot != 0 && GetBool(transition.IfNot)))
        {
            return false;
        }

        if (transition.Trigger != 0)
        {
            taken.Add(transition.Trigger);
        }

        return true;
    }

    private void Initialise()
    {
        if (pose is null)
        {
            pose = new AnimatorPose(Owner);
            layers = [.. (Controller?.Layers ?? []).Select((layer, index) => new LayerPlayer(this, layer, index, pose))];
        }
    }

    private sealed class PlayedClip(Animator animator, LayerPlayer player) : IDisposable
    {
        public void Dispose() => animator.layers = Array.FindAll(animator.layers, layer => layer != player);
    }
}
