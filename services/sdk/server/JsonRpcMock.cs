namespace Zell.Vantor;

/// <summary>Stands on a match server, which speaks with the backend in its own way: these calls are never answered.</summary>
public sealed class JsonRpcMock : IJsonRpc
{
    public bool IsNativeInstanceAvailable => false;

    public long Invoke(
        string url, string method, string parameters, JsonRpcFlag flags, Action<JsonRpcResponse> responseCallback, out NativeAllocationsHandler? handler)
    {
        handler = null;
        return 0;
    }

    public void Dispose()
    {
    }
}
