namespace Zell.Vantor;

/// <summary>Stands on a match server, which speaks with the backend in its own way: these calls are never answered.</summary>
public sealed class JsonRpcMock : IJsonRpc
{
    public bool IsNativeInstanceAvailable => false;

    public nint NativeInstancePtr => 0;

    public long Invoke(
        string url, string method, string parameters, JsonRpcFlag flags, Action<JsonRpcResponse> responseCallback, out NativeAllocationsHandler? handler)
    {
        handler = null;
        return 0;
    }

    /// <returns>Whether the call is no longer under way.</returns>
    public bool Cancel(long id) => true;

    public JsonRpcConfig GetConfig() => default;

    /// <returns>The number of the subscription.</returns>
    public long SubscribeStatistics(Action callback, out NativeAllocationsHandler? handler)
    {
        handler = null;
        return 0;
    }

    public bool UnsubscribeStatistics(long id) => true;

    public void Dispose()
    {
    }
}
