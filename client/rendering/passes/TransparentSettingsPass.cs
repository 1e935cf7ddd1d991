namespace Zell.Clankers.Rendering;

/// <summary>Lets clear things be drawn without shadows on them. The shadows stay off for the rest of the camera's frame.</summary>
public sealed class TransparentSettingsPass(RenderEvent when, bool shouldReceiveShadows) : RenderPass(when)
{
    private const string ProfilerTag = "Transparent Settings Pass";

    /// <summary>Whether the pass has anything to do.</summary>
    public bool Setup() => !shouldReceiveShadows;

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope(ProfilerTag);
        commands.SetKeyword(ShadowKeywords.MainLight, shouldReceiveShadows);
        commands.SetKeyword(ShadowKeywords.Cascades, shouldReceiveShadows);
    }
}
