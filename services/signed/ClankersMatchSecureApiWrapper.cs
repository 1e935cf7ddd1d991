using Orvane.Core;

namespace Zell.Clankers.Services;

/// <summary>What a match server tells the backend of its match. Clients can't.</summary>
public interface IClankersMatchSecureApiWrapper
{
    IPromise<ClankersInitMatchResponseDto> InitMatch(ClankersInitMatchRequestDto request);

    IPromise<VoidResult> PostMatchResults(ClankersPostMatchResultsRequestDto request);
}

public sealed class ClankersMatchSecureApiWrapper(IClankersMatchSecureApi api) : IClankersMatchSecureApiWrapper
{
    public IPromise<ClankersInitMatchResponseDto> InitMatch(ClankersInitMatchRequestDto request) => api.InitMatch(request);

    public IPromise<VoidResult> PostMatchResults(ClankersPostMatchResultsRequestDto request) => api.PostMatchResults(request);
}

/// <summary>Stands where nobody may speak for a match.</summary>
public sealed class ClankersMatchSecureApiWrapperMock : IClankersMatchSecureApiWrapper
{
    public IPromise<ClankersInitMatchResponseDto> InitMatch(ClankersInitMatchRequestDto request) => throw new NotImplementedException();

    public IPromise<VoidResult> PostMatchResults(ClankersPostMatchResultsRequestDto request) => throw new NotImplementedException();
}
