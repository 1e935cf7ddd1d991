using System.Text.Json;

namespace Zell.Vantor.Native;

/// <summary>What came of a call: the JSON text of its result, or an error.</summary>
internal sealed record BackendAnswer(JsonRpcResult Result, string? Data = null, JsonRpcError? Error = null)
{
    /// <summary>The code with which a backend says that the fault was its own, so that the same call may do later.</summary>
    public const int InternalError = -32603;

    public static readonly BackendAnswer Failed = new(JsonRpcResult.VANTOR_JSON_RPC_RESULT_ERROR);

    public static readonly BackendAnswer BackOff = new(JsonRpcResult.VANTOR_JSON_RPC_RESULT_BACKOFF_ACTIVE);

    public bool IsGood => Result is JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK;

    public static BackendAnswer Refused(int code, string message, string? data = null) =>
        new(JsonRpcResult.VANTOR_JSON_RPC_RESULT_RPC_ERROR, Error: new JsonRpcError(code, message, data));

    /// <summary>Reads the answer to a call of JSON-RPC.</summary>
    public static BackendAnswer Read(byte[] body)
    {
        try
        {
            using var json = JsonDocument.Parse(body);
            var root = json.RootElement;
            if (root.ValueKind != JsonValueKind.Object)
            {
                return Failed;
            }

            if (root.TryGetProperty("error", out var error) && error.ValueKind != JsonValueKind.Null)
            {
                return error.ValueKind == JsonValueKind.Object
                    ? Refused(CodeOf(error), TextOf(error, "message") ?? "", TextOf(error, "data"))
                    : Refused(0, error.ToString());
            }

            return root.TryGetProperty("result", out var result) ? new BackendAnswer(JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK, result.GetRawText()) : Failed;
        }
        catch (JsonException)
        {
            return Failed;
        }
    }

    private static int CodeOf(JsonElement error) =>
        error.TryGetProperty("code", out var code) && code.ValueKind == JsonValueKind.Number && code.TryGetInt32(out var number) ? number : 0;

    private static string? TextOf(JsonElement error, string name) => error.TryGetProperty(name, out var text) ? text.ToString() : null;
}
