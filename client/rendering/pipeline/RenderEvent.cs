namespace Zell.Clankers.Rendering;

/// <summary>When in a camera's frame a pass runs. Passes of equal events run in the order in which they were queued.</summary>
public enum RenderEvent
{
    BeforeShadows = 50,
    AfterShadows = 100,
    BeforePrepasses = 150,
    BeforeOpaques = 250,
    BeforeSkybox = 350,
    AfterSkybox = 400,
    BeforeTransparents = 450,
    AfterTransparents = 500,
    BeforePostProcessing = 550,
    AfterRendering = 1000,
}
