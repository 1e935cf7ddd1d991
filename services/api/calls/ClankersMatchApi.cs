using Zell.Vantor;

namespace Zell.Clankers.Services;

public sealed class ClankersMatchApi(IJsonRpc jsonRpc, string serverUrl) : JsonRpcApiBase(jsonRpc, serverUrl)
{
    /// <summary>Asks for a place in a match with others.</summary>
    public void RequestMatch(ClankersRequestMatchRequestDto dto, Action<ClankersRequestMatchResponseDto> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersMatchApi.requestMatch", onResponse, onError, dto);

    public void GetEndMatchResults(ClankersEndMatchResultsRequestDto dto, Action<ClankersEndMatchResultsDto> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersMatchApi.getEndMatchResults", onResponse, onError, dto);
}
