using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Desktop;

namespace Zell.Rendering.PostProcessing;

/// <summary>Tells the last draw of the picture by which table it changes the colours. Most pictures have none, and read none.</summary>
public sealed class ClankersColorGrade : RendererFeature
{
    private ColorGradePass? colorGradePass;

    public override void Create() => colorGradePass = new ColorGradePass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame) => renderer.EnqueuePass(colorGradePass);
}

internal sealed class ColorGradePass() : RenderPass(RenderEvent.AfterShadows)
{
    private static readonly int InternalLut = ShaderProperty.Of("_InternalLut");
    private static readonly int LutParams = ShaderProperty.Of("_Lut_Params");
    private static readonly ShaderKeyword IsGraded = ShaderKeyword.Of("GRADED");

    private readonly List<GradingComponent> components = [];
    private Texture? made;
    private int madeFrom;

    public override void Configure(RenderCommands commands, in TextureDescription description) => ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        var table = FindTable(commands, frame);
        commands.SetKeyword(IsGraded, table is not null);
        if (table is not null)
        {
            commands.SetGlobal(InternalLut, table);
            commands.SetGlobal(LutParams, new Vector4(1f / table.Width, 1f / table.Height, table.Height - 1, 1));
        }
    }

    private Texture? FindTable(RenderCommands commands, FrameData frame)
    {
        var first = frame.Volumes.Find<ClankersColorGradeComponent>()?.LookupTexture.Value;
        var second = frame.Volumes.Find<ColorLookup>();
        components.Clear();
        if (frame.Settings.GradingMode != ColourGradingMode.CustomLUT)
        {
            first = null;
            frame.Volumes.FindAll(components);
        }

        if (second is null && components.Count == 0)
        {
            return first is null ? null : commands.Texture(first);
        }

        var wanted = HashCode.Combine(HashOf(first, second), frame.Settings.LutSize);
        if (made is null || madeFrom != wanted)
        {
            made?.Dispose();
            (made, madeFrom) = (commands.Create(Make(first, second, frame.Settings.LutSize)), wanted);
        }

        return made;
    }

    private int HashOf(string? first, ColorLookup? second)
    {
        var hash = default(HashCode);
        hash.Add(first);
        hash.Add(second?.texture.Value);
        hash.Add(second?.contribution.Value);
        foreach (var component in components)
        {
            foreach (var parameter in component.Parameters)
            {
                parameter.AddTo(ref hash);
            }
        }

        return hash.ToHashCode();
    }

    private TextureData Make(string? first, ColorLookup? second, int size)
    {
        var table = (first is null ? null : TextureStore.Load(first)) ?? GradeTable.Make(components, size);
        if (second is null || TextureStore.Load(second.texture) is not { } over)
        {
            return table;
        }

        return GradeTable.Make(colour =>
        {
            var graded = GradeTable.Read(table, colour);
            return Vector3.Lerp(graded, GradeTable.Read(over, graded), second.contribution);
        }, size);
    }
}
