/*
 * Turns the typed calls of a match server into JSON-RPC calls: the classes pair a DTO with a
 * method name, pass both to the client and return its promise untouched. JsonRpcApiFactory.Create
 * makes them by reflection with the client as sole argument, so a class made that way needs a
 * public constructor that takes just that.
 */
using Orvane.Core;

namespace Zell.Clankers.Services;

/// <summary>Marks what <see cref="JsonRpcApiFactory"/> makes.</summary>
public interface IJsonRpcApi;

public interface IClankersMatchSecureApi
{
    IPromise<ClankersInitMatchResponseDto> InitMatch(ClankersInitMatchRequestDto dto);

    IPromise<VoidResult> PostMatchResults(ClankersPostMatchResultsRequestDto dto);
}

public interface IClankersTrackingSecureApi
{
    IPromise<VoidResult> CK_MT_DGS_Start(CK_MT_DGS_StartRequestDto dto);

    IPromise<VoidResult> CK_MT_DGS_GameStart(CK_MT_DGS_GameStartRequestDto dto);
}

public sealed class ClankersMatchSecureApi(IEngineJsonRpcClient client) : IJsonRpcApi, IClankersMatchSecureApi
{
    /// <summary>
    /// The name is a literal, so renaming this C# method leaves what the client is told as it was.
    /// </summary>
    public IPromise<ClankersInitMatchResponseDto> InitMatch(ClankersInitMatchRequestDto dto) =>
        client.Invoke<ClankersInitMatchResponseDto>("ClankersMatchSecureApi.initMatch", dto);

    public IPromise<VoidResult> PostMatchResults(ClankersPostMatchResultsRequestDto dto) =>
        client.Invoke<VoidResult>("ClankersMatchSecureApi.postMatchResults", dto);
}

public sealed class ClankersTrackingSecureApi(IEngineJsonRpcClient client) : IJsonRpcApi, IClankersTrackingSecureApi
{
    public IPromise<VoidResult> CK_MT_DGS_Start(CK_MT_DGS_StartRequestDto dto) =>
        client.Invoke<VoidResult>("ClankersTrackingSecureApi.CK_MT_DGS_Start", dto);

    public IPromise<VoidResult> CK_MT_DGS_GameStart(CK_MT_DGS_GameStartRequestDto dto) =>
        client.Invoke<VoidResult>("ClankersTrackingSecureApi.CK_MT_DGS_GameStart", dto);
}
