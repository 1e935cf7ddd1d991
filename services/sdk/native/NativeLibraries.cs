namespace Zell.Vantor.Native;

/// <summary>
/// The functions of the SDK by library and name. They are part of this program, in the place of libraries on the disk: they are
/// called as functions of another language would be, and the modules lie in memory as there.
/// </summary>
internal static unsafe class NativeLibraries
{
    /// <summary>Modules of which nobody asks anything.</summary>
    private static readonly string[] Silent =
    [
        "assert", "android_activity_provider", "android_lifecycle", "time", "timer", "compress", "file_io", "hidden_web_view", "file_system",
        "device_info", "persistence", "platform_provider", "url_launcher", "libzip", "download_base", "download", "popup_webview",
        "android_info", "notification", "cloudstorage", "monitor", "named_events", "ab_test", "service", "terms_of_service",
        "direct_message", "right_to_be_forgotten", "liveops", "health_monitor",
    ];

    private static readonly Dictionary<string, nint> Creators = new()
    {
        ["logger"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint>)&NativeLogger.Instantiate,
        ["task_queue"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint>)&NativeTaskQueue.Instantiate,
        ["http_base"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint, nint>)&NativeWeb.InstantiateBase,
        ["http_service"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint>)&NativeWeb.InstantiateService,
        ["zell_http_headers"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint, nint, nint>)&NativeHeaders.Instantiate,
        ["session_key_provider"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint>)&NativeProvider.Instantiate,
        ["cuid_provider"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint>)&NativeProvider.Instantiate,
        ["sign_in_source_provider"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint>)&NativeProvider.Instantiate,
        ["tracking_id_provider"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint>)&NativeProvider.Instantiate,
        ["url_rewriter"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint>)&NativeProvider.InstantiateRewriter,
        ["path"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint, nint, nint, nint, nint>)&NativeFolders.Instantiate,
        ["json_rpc"] = (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint, nint, nint, nint, nint, JsonRpcConfig, nint>)&NativeJsonRpc.Instantiate,
        ["identity"] = (nint)(delegate* unmanaged[Cdecl]<
            nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint>)&NativeIdentity.Instantiate,
        ["tracking"] = (nint)(delegate* unmanaged[Cdecl]<
            nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint>)&NativeTracking.Instantiate,
        ["lifecycle_tracking"] = (nint)(delegate* unmanaged[Cdecl]<nint>)&NativeLifecycle.Instantiate,
        ["crash_reporter"] = (nint)(delegate* unmanaged[Cdecl]<
            nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint>)&NativeCrashReporter.Instantiate,
    };

    private static readonly Dictionary<(string Library, string EntryPoint), nint> EntryPoints = List();

    /// <summary>What the engine of this thread finds first: a test breaks modules with it.</summary>
    [field: ThreadStatic]
    public static Dictionary<string, nint>? Replacements { get; set; }

    /// <exception cref="EntryPointNotFoundException">There is no such function.</exception>
    public static nint Find(string library, string entryPoint) =>
        Replacements?.GetValueOrDefault(entryPoint) is { } replacement and not 0 ? replacement
        : EntryPoints.TryGetValue((library, entryPoint), out var function) ? function
        : throw new EntryPointNotFoundException($"{library} has no function {entryPoint}.");

    private static Dictionary<(string Library, string EntryPoint), nint> List()
    {
        var list = new Dictionary<(string, string), nint>();
        var silent = (nint)(delegate* unmanaged[Cdecl]<nint>)&NativeInstance.Instantiate;
        foreach (var (module, instantiate) in Creators.Concat(Silent.Select(module => KeyValuePair.Create(module, silent))))
        {
            var library = $"libvantor-{module.Replace('_', '-')}";
            var platform = module is "cloudstorage" or "device_info" or "file_system" or "hidden_web_view" or "http_base" or "lifecycle_tracking"
                or "notification" or "popup_webview" or "url_launcher" ? "_android" : "";
            list.Add((library, $"vantor_{module}_instantiate{platform}"), instantiate);
            list.Add((library, $"vantor_{module}_free"), (nint)(delegate* unmanaged[Cdecl]<nint, void>)&NativeInstance.Free);
        }

        return list;
    }
}
