namespace Zell.Constants;

/// <summary>Where in the game something was measured. The numbers stand in the events.</summary>
public enum EnginePerformanceMetricContextId
{
    STARTUP_SCREEN = 0,
    MAIN_SCENE = 1,
    GAMEPLAY = 2,
    LOBBY = 3,
    SHOP = 4,
}

/// <summary>What was measured. The numbers stand in the events.</summary>
public enum EnginePerformanceMetricId
{
    FPS = 0,
    MEMORY_RESERVED = 1,
    BATTERY_LEVEL = 2,
    LOADING_TIME = 3,
    PING = 4,
    DEVICE_MODEL = 5,
    DEVICE_CPU = 6,
    DEVICE_MEMORY = 7,
    DEVICE_OS = 8,
    DEVICE_GPU = 9,
    DEVICE_GRAPHICS_VERSION = 10,
    DEVICE_TYPE = 11,
    CK_PREDICTED_TICKS_AHEAD = 12,
    CK_REQUIRED_PREDICTED_TICKS_AHEAD = 13,
    CK_INPUT_SEND_SIZE = 14,
    CK_ADJUSTED_TIME_SCALE = 15,
    CK_ESTIMATED_RTT = 16,
    CK_DEVIATION_RTT = 17,
    CK_SNAPSHOT_RECV_SIZE = 18,
    CK_MISSED_INPUT_DELTA = 19,
}
