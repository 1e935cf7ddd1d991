using Orvane.Core;

namespace Zell.Vantor;

/// <summary>Where the program gets the backend, and what it tells of itself there.</summary>
public sealed class VantorRunConfiguration : BaseGameConfig
{
    /// <summary>The backend's address. Without one nothing leaves the machine: the program answers itself.</summary>
    public string ServerUrl { get; set; } = "";

    public int ZellAppId { get; set; }

    public string EventSourceUrl { get; set; } = "";

    public string InstallAttributionServerUrl { get; set; } = "";

    public ClientBuildConfiguration BuildConfiguration { get; set; }

    public MonitorBuildVariation MonitorBuildVariation { get; set; }

    public VantorServiceBuildVariation ServiceBuildVariation { get; set; }

    /// <summary>A folder inside the program's data folder for what the SDK keeps; empty for that folder itself.</summary>
    public string VantorFolder { get; set; } = "";

    /// <summary>A certificate in PEM form that is trusted beside those of the system.</summary>
    public string SSLCertificate { get; set; } = "";

    public LoggerLevel LoggerLevel { get; set; }

    public bool UseExperimentalLogger { get; set; }

    public bool UseExperimentalAssert { get; set; }

    public bool InitializeLiveopsModule { get; set; }

    public bool InitializeAdsModule { get; set; }

    public bool UseCloudstorageModule { get; set; }

    public bool InitializeHealthMonitor { get; set; }

    /// <summary>In milliseconds, as the next one.</summary>
    public long NetworkMonitorTimeoutInterval { get; set; } = 300000;

    public long DownloadContentTimeoutInterval { get; set; } = 300000;

    public AdsEnv AdsEnvironment { get; set; }

    public string MediationApiKeyIos { get; set; } = "";

    public string MediationApiKeyAndroid { get; set; } = "";

    public string CmpAppIdIos { get; set; } = "";

    public string CmpAppIdAndroid { get; set; } = "";

    public string CmpAppUrl { get; set; } = "";

    public string FacebookAppId { get; set; } = "";

    public string FacebookDisplayName { get; set; } = "";
}

/// <summary>By which way the program reached the player.</summary>
public enum ClientBuildConfiguration
{
    Standard = 1,
    Amazon = 2,
    Kakao = 3,
    Tencent = 4,
    GameComb = 5,
    Qihoo360 = 6,
    Samsung = 7,
    CT = 8,
    Coda = 9,
}

public enum MonitorBuildVariation
{
    VANTOR_MONITOR_BUILD_VARIATION_DEV = 0,
    VANTOR_MONITOR_BUILD_VARIATION_QA = 1,
    VANTOR_MONITOR_BUILD_VARIATION_LIVE = 2,
}

public enum VantorServiceBuildVariation
{
    VANTOR_SERVICE_BUILD_VARIATION_VOID = 0,
    VANTOR_SERVICE_BUILD_VARIATION_DEV = 1,
    VANTOR_SERVICE_BUILD_VARIATION_QA = 2,
    VANTOR_SERVICE_BUILD_VARIATION_LIVE = 3,
}

/// <summary>The least that the SDK writes to the log.</summary>
public enum LoggerLevel
{
    VANTOR_LOGGER_DEBUG = 0,
    VANTOR_LOGGER_INFO = 1,
    VANTOR_LOGGER_WARNING = 2,
    VANTOR_LOGGER_ERROR = 3,
}

public enum AdsEnv
{
    VANTOR_ADS_ENV_QA = 0,
    VANTOR_ADS_ENV_LIVE = 1,
}
