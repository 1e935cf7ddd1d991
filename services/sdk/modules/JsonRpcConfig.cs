namespace Zell.Vantor;

public enum JsonRpcCompressionOption
{
    VANTOR_JSON_RPC_COMPRESSION_ON = 0,
    VANTOR_JSON_RPC_COMPRESSION_OFF = 1,
}

public enum JsonRpcParseOption
{
    VANTOR_JSON_RPC_PARSING_STRICT = 0,
    VANTOR_JSON_RPC_PARSING_RELAXED = 1,
}

/// <summary>How calls are sent.</summary>
/// <param name="batchSize">The most calls in one request.</param>
/// <param name="batchSizeBytes">The most bytes in one request.</param>
public readonly record struct JsonRpcConfig(
    uint batchSize,
    uint batchSizeBytes,
    JsonRpcCompressionOption compression,
    long httpRequestTimeoutMilliseconds,
    JsonRpcParseOption parsing);

public static class JsonRpcConstants
{
    public static readonly JsonRpcConfig JsonRpcDefaultConfig = new(
        batchSize: 25,
        batchSizeBytes: 131072,
        JsonRpcCompressionOption.VANTOR_JSON_RPC_COMPRESSION_ON,
        httpRequestTimeoutMilliseconds: 60000,
        JsonRpcParseOption.VANTOR_JSON_RPC_PARSING_RELAXED);
}
