using Zell.Vantor;

namespace Zell.Clankers.Tracking;

/// <summary>Servers tell the backend by other ways how matches go.</summary>
public sealed class TrackingMock : ITracking
{
    public bool IsNativeInstanceAvailable => false;

    public void TrackEvent(string data)
    {
    }

    public void Dispose()
    {
    }
}
