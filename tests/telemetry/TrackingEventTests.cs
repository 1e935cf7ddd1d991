using Zell.Clankers.Simulation;
using Zell.Clankers.Tracking;
using Zell.ClankersClient;

namespace Zell.Clankers.Tests.Telemetry;

public sealed class TrackingEventTests
{
    [Fact]
    public void AnEventIsALineWithRoomForWhatTheTrackingModuleFillsIn()
    {
        Assert.Equal(
            """{"ver":2,"id":8200000,"params":[0,5,42],"fill":["coreUserId",null,null]}""", AutoCompletingBuilder.CK_MT_RequestMatch(5, 42));
        Assert.Equal(
            """{"ver":2,"id":8200017,"params":[0,"",1,2,3,4,-1,null],"fill":["coreUserId","installId",null,null,null,null,null,null]}""",
            AutoCompletingBuilder.CK_MT_MatchMakingError(1, 2, 3, 4, -1, null));
    }

    [Fact]
    public void TheReasonStandsBeforeTheMetric() => Assert.Contains(
        "\"InBudget\",\"GPU\",12.5,",
        AutoCompletingBuilder.CK_Status_Info(1, "", "", "", "", "", "", "InBudget", metric: 12.5f, reason: "GPU", "", ""));

    [Theory]
    [InlineData(3f, "3.0")]
    [InlineData(0.1f, "0.100000001490116")]
    [InlineData(-2.0, "-2.0")]
    [InlineData(1e20, "1E+20")]
    [InlineData(0.00001, "1E-05")]
    [InlineData(double.NaN, "null")]
    [InlineData(float.PositiveInfinity, "null")]
    [InlineData(true, "true")]
    [InlineData(long.MinValue, "-9223372036854775808")]
    [InlineData("a \"\\/\n\u0001é😀", """
        "a \"\\/\n\u0001\u00E9\uD83D\uDE00"
        """)]
    public void EveryValueIsValidJson(object value, string json) =>
        Assert.Equal($$"""{"ver":2,"id":1,"params":[{{json}}],"fill":[]}""", JsonUtil.CreateEventJson(1, [value], []));

    [Fact]
    public void StepsOfTheFirstStartBelongTogether()
    {
        var tracking = new TrackingService();
        var funnel = new InstallFunnelManager(tracking);

        funnel.TrackFunnelCheckPoint(InstallFunnelManager.InstallFunnelCheckPoint.IdCardShown);
        tracking.Now += 60;
        funnel.TrackFunnelCheckPoint(InstallFunnelManager.InstallFunnelCheckPoint.PlayButtonClicked);

        Assert.Contains("""100,"FUNNEL_INSTALL","funnel 1","IdCardShown",9,""]""", tracking.Events[0]);
        Assert.Contains("""160,"FUNNEL_INSTALL","funnel 1","PlayButtonClicked",12,""]""", tracking.Events[1]);
    }

    [Theory]
    [InlineData(null, "2,0,")]
    [InlineData("", "2,0,")]
    [InlineData("ticket", "2,1,")]
    public void AnErrorSaysWhetherThereWasATicket(string? ticket, string told)
    {
        var tracking = new TrackingService();
        new MatchFlowTracking(tracking).Error(2, ticket, 3, (int)MatchFlowTracking.ErrorType.Timeout, "");
        Assert.Contains(told, tracking.Events[0]);
    }

    [Theory]
    [InlineData(GamemodeResult.None, "None")]
    [InlineData((GamemodeResult)6, "None")]
    [InlineData(GamemodeResult.Draw, "0")]
    [InlineData(GamemodeResult.Win, "2")]
    public void ResultsHaveShortNames(GamemodeResult result, string name) =>
        Assert.Equal(name, MatchFlowTracking.GamemodeResultToTrackingString(result));

    private sealed class TrackingService : ITrackingService
    {
        private int funnels;

        internal List<string> Events { get; } = [];

        internal long Now { get; set; } = 100;

        public void TrackEvent(string data) => Events.Add(data);

        public long GetCurrentTimeInSeconds() => Now;

        public string CreateFunnelId() => $"funnel {++funnels}";
    }
}
