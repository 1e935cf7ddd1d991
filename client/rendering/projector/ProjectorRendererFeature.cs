using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Tells all shaders of the projector that is at work.</summary>
public sealed class ProjectorRendererFeature : RendererFeature
{
    private ProjectorPass? pass;

    public override void Create() => pass = new ProjectorPass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame) => renderer.EnqueuePass(pass);
}

internal sealed class ProjectorPass() : RenderPass(RenderEvent.BeforePrepasses)
{
    private static readonly int Cookie = ShaderProperty.Of("_CKProjectorTex");
    private static readonly int Matrix = ShaderProperty.Of("_CKProjectorMatrix");
    private static readonly int Tint = ShaderProperty.Of("_CKProjectorColor");
    private static readonly int Forward = ShaderProperty.Of("_CKProjectorForward");
    private static readonly ShaderKeyword[] ShaderKeywords = [ShaderKeyword.Of("_CKPROJECTOR_SHADOW"), ShaderKeyword.Of("_CKPROJECTOR_LIGHT")];

    public override void Configure(RenderCommands commands, in TextureDescription description) => ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        var projector = ProjectorManager.instance.RegisteredProjector;
        var cookie = projector is null || (projector.IsCloud && !frame.Settings.CloudShadows) ? null : commands.Texture(projector.CookieTexture);
        for (var mode = 0; mode < ShaderKeywords.Length; mode++)
        {
            commands.SetKeyword(ShaderKeywords[mode], cookie is not null && (int)projector!.ProjectionMode == mode);
        }

        if (cookie is not null)
        {
            commands.SetGlobal(Cookie, cookie);
            commands.SetGlobal(Matrix, projector!.Matrix);
            commands.SetGlobal(Tint, projector.ProjectorColor);
            commands.SetGlobal(Forward, projector.ProjectionForward);
        }
    }
}
