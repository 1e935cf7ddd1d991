namespace Zell.Performance.PerformanceModule;

/// <summary>What is sent of a test.</summary>
public sealed class TestData
{
    public string gameId = "";
    public string buildId = "";
    public string deviceName = "";
    public string deviceId = "";
    public string platform = "";
    public long mts;
    public string testName = "";
    public CaptureData[] captures = [];
}

/// <summary>How all metrics went in a stretch of it.</summary>
public sealed class CaptureData
{
    public int id;
    public List<MetricData> metrics = [];
}

public sealed class MetricData(string name, float value)
{
    public string name = name;
    public float value = value;
}
