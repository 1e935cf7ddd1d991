/*
 * Plays the shipped touch layouts with simulated fingers and checks the throttle, brake, steering
 * and gadget that come out. Most tests start one scheme of the controls prefab through Start, then
 * move finger 1 with Touch and Release, which run a frame so that the change is taken in. The last
 * two destroy that prefab and use the controls of a match player instead, so that only one set of
 * controls receives the touches.
 */
using System.Numerics;
using Zell.Clankers.Input;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Input;

/// <summary>The game's own touch layouts, on a screen of 1280 by 720 pixels.</summary>
public sealed class TouchLayoutTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly SceneObject controls;

    public TouchLayoutTests() => controls = runtime.Content.Instantiate("objects/controls/touch").Now();

    public void Dispose() => runtime.Dispose();

    /// <summary>
    /// The reverse button needs no movement, so its start and end are the same point. The other two
    /// layouts are pulled down from 214, to 90 or to 60.
    /// </summary>
    [Theory]
    [InlineData("ReverseButton", 216, 68, 216, 68)]
    [InlineData("PullDown", 216, 214, 216, 90)]
    [InlineData("BottomArea", 216, 214, 216, 60)]
    public void AFingerDrivesForwardsAndBackwards(string layout, float x, float y, float reverseX, float reverseY)
    {
        var scheme = Start(layout);
        Touch(new Vector2(x, 300));
        Assert.Equal((1, false), (scheme.ThrottleValue, scheme.Brake));
        Release();
        // Lifting the finger doesn't let the vehicle roll: the throttle drops to 0 and the brake
        // goes on.
        Assert.Equal((0, true), (scheme.ThrottleValue, scheme.Brake));

        Touch(new Vector2(x, y));
        for (var step = 1; step <= 10; step++)
        {
            // Ten small steps make a drag spread over frames, 12.4 pixels each for PullDown.
            // Dividing by 10f keeps the fraction, and step 10 lands on the target.
            runtime.Devices.Touches.Move(1, Vector2.Lerp(new Vector2(x, y), new Vector2(reverseX, reverseY), step / 10f));
            runtime.RunFrame(0.02f);
        }

        Assert.Equal((-1, false), (scheme.ThrottleValue, scheme.Brake));
        Release();
        Assert.Equal((0, true), (scheme.ThrottleValue, scheme.Brake));
    }

    [Theory]
    [InlineData(0.5f, -0.25f)]
    [InlineData(-0.5f, 0.25f)]
    public void TheSliderCanSteerTheOtherWay(float slider, float steering)
    {
        // The curve falls from 0 to -0.5, so 0.5 gives -0.25. A slider value below the curve's
        // first point gives the mirrored result: -0.5 gives 0.25.
        var configuration = new SliderBaseControlSchemeConfiguration { sliderSteeringValueCurve = Curve.Linear(0, 0, 1, -0.5f) };

        Assert.Equal(steering, configuration.SteeringValue(slider));
    }

    [Theory]
    [InlineData("NoReverse")]
    [InlineData("ReverseButton")]
    [InlineData("PullDown")]
    [InlineData("BottomArea")]
    public void OneThumbSteersAndTheOtherFires(string layout)
    {
        var scheme = Start(layout);
        Touch(new Vector2(216, 250));
        // The slider centres on the finger, so the first touch doesn't steer.
        Assert.Equal(0, scheme.SteeringValue, 1e-3f);
        // 63 pixels to the right are half of the way to full steering, hence 0.5. The second
        // finger fires while the first still steers.
        runtime.Devices.Touches.Move(1, new Vector2(216 + 63, 250));
        runtime.Devices.Touches.Begin(2, new Vector2(1280 - 128, 142));
        runtime.RunFrame(0.02f);
        runtime.RunFrame(0.02f);
        Assert.Equal((0.5f, true), (MathF.Round(scheme.SteeringValue, 3), scheme.Gadget));

        // Both fingers are still down here, so leaving the scheme has to clear its values and stop
        // the containers by itself.
        scheme.ExitControlScheme();
        Assert.Equal((0, false), (scheme.ThrottleValue, scheme.Gadget));
        Assert.DoesNotContain(controls.GetAllInChildren<InputWidgetContainer>(), container => container.IsRunning);
    }

    [Fact]
    public void ThePlayerOfAMatchHasThem()
    {
        runtime.Devices.InUse = DeviceKind.Touch;
        controls.Destroy();
        var player = runtime.Content.Instantiate("objects/match/player").Now();
        runtime.RunFrame(0);
        Touch(new Vector2(216, 68));
        // The press is at the point that reverses in the ReverseButton layout, and it does so here
        // without any drag.
        Assert.Equal(-1, player.Get<CKMainControlSchemeManager>()!.CurrentControlScheme.ThrottleValue);
    }

    [Fact]
    public void DevelopersDriveInEachWayAndTuneTheRail()
    {
        controls.Destroy();
        var player = runtime.Content.Instantiate("objects/match/player").Now();
        // ToDictionary throws if two values share a label, so labels have to be unique here.
        var values = DebugMembers.Current.Widgets.OfType<CMDValue>().ToDictionary(value => value.label!);
        values["Controls"].Write(CKMainControlSchemeManager.ControlSchemes.SteeringSliderLongshot);
        Assert.False(player.GetInChildren<LongshotDebugAndTweak>()!.IsRunning);
        // Choosing the longshot scheme doesn't start its debug menu. That takes this second
        // switch.
        values["Longshot"].Write(true);
        Assert.True(player.GetInChildren<LongshotDebugAndTweak>()!.IsRunning);
        Touch(new Vector2(216, 300));
        Assert.Equal(1, player.Get<CKMainControlSchemeManager>()!.CurrentControlScheme.ThrottleValue);
    }

    private ControlSchemeBehaviour Start(string layout)
    {
        // Each scheme is initialised, but only the chosen one is started. A wrong layout name
        // fails at the lookup below.
        foreach (var scheme in controls.GetAllInChildren<ControlSchemeBehaviour>())
        {
            scheme.Init();
        }

        var chosen = controls.Transform.Find("Controls/" + layout)!.Owner.Get<ControlSchemeBehaviour>()!;
        chosen.StartControlScheme();
        runtime.RunFrame(0);
        return chosen;
    }

    private void Touch(Vector2 position)
    {
        runtime.Devices.Touches.Begin(1, position);
        runtime.RunFrame(0.02f);
    }

    private void Release()
    {
        // Ends the finger that Touch began, so the id must stay 1 in both. The position is the
        // origin, so where the finger lifts must not matter.
        runtime.Devices.Touches.End(1, default);
        runtime.RunFrame(0.2f);
    }
}
