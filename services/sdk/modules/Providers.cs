namespace Zell.Vantor.Modules;

// Who plays, as the modules tell one another.

internal readonly record struct ProviderApi(nint subscribe, nint unsubscribe, nint get, nint set);

/// <summary>The key to the player's account.</summary>
public sealed class SessionKeyProvider : VantorModule, ISessionKeyProvider
{
    private readonly NativeModule<ProviderApi> nativeInstance;

    public SessionKeyProvider(Logger? logger)
        : base("SessionKeyProvider") => nativeInstance = Create<NativeModule<ProviderApi>>(logger);

    public unsafe string Get() =>
        NativeText.Read(((delegate* unmanaged[Cdecl]<nint, nint>)nativeInstance.api.get)(nativeInstance.state.impl)) ?? "";
}

/// <summary>The player's number.</summary>
public sealed class CuidProvider : VantorModule, ICuidProvider
{
    public CuidProvider(Logger? logger)
        : base("CuidProvider") => Create(logger);
}

/// <summary>Who knows the player.</summary>
public sealed class SignInSourceProvider : VantorModule, ISignInSourceProvider
{
    public SignInSourceProvider(Logger? logger)
        : base("SignInSourceProvider") => Create(logger);
}

/// <summary>This copy of the program.</summary>
public sealed class TrackingIdProvider : VantorModule
{
    public TrackingIdProvider(Logger? logger, DeviceInfo? deviceInfo)
        : base("TrackingIdProvider") => Create(logger, deviceInfo);
}
