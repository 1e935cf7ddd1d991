using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Vantor.Native;

/// <summary>Collects a report piece by piece and sends it. Without a backend it says so, and the report stays where it is.</summary>
internal sealed class NativeCrashReporter(NativeJsonRpc rpc, NativeProvider installId, string serverUrl)
{
    private Report report = new();

    private string ServerUrl => serverUrl;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static unsafe nint Instantiate(
        nint logger,
        nint assert,
        nint deviceInfo,
        nint jsonRpc,
        nint signInSourceProvider,
        nint cuidProvider,
        nint trackingIdProvider,
        nint path,
        nint fileIo,
        nint fileSystem,
        nint abTest,
        nint serverUrl) => NativeInstance.Guard(() => NativeInstance.Create(
            new NativeCrashReporter(
                NativeInstance.Of<NativeJsonRpc>(jsonRpc)!, NativeInstance.Of<NativeProvider>(trackingIdProvider)!, NativeText.Read(serverUrl) ?? ""),
            (nint)(delegate* unmanaged[Cdecl]<nint, long, void>)&Begin,
            (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, void>)&AddVersion,
            (nint)(delegate* unmanaged[Cdecl]<nint, int, nint, void>)&AddInfo,
            (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&AddLogMessage,
            (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&AddLoadAddress,
            0,
            (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, void>)&Send));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Begin(nint state, long timeStamp) =>
        NativeInstance.From<NativeCrashReporter>(state).report = new Report { TimeStamp = timeStamp };

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void AddVersion(nint state, nint component, nint version) =>
        ReportOf(state).Versions.Add(new Version { Component = NativeText.Read(component), VersionText = NativeText.Read(version) });

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void AddInfo(nint state, int identifier, nint value) =>
        ReportOf(state).Infos.Add(new Info { Identifier = identifier, Value = ReportOf(state).Fit(value) });

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void AddLogMessage(nint state, nint message) => ReportOf(state).LogMessages.Add(ReportOf(state).Fit(message));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void AddLoadAddress(nint state, nint address) => ReportOf(state).LoadAddresses.Add(NativeText.Read(address) ?? "");

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Send(nint state, nint callback, nint userData)
    {
        var reporter = NativeInstance.From<NativeCrashReporter>(state);
        if (reporter.ServerUrl.Length == 0)
        {
            reporter.Tell(Result.VANTOR_RESULT_NOT_SUPPORTED, callback, userData);
            return;
        }

        var report = reporter.report;
        reporter.report = new Report();
        _ = Task.Run(() => reporter.Send(report, callback, userData));
    }

    private static Report ReportOf(nint state) => NativeInstance.From<NativeCrashReporter>(state).report;

    private async Task Send(Report sent, nint callback, nint userData)
    {
        sent.InstallId = installId.Value;

        // A report that arrived although its answer did not is sent again after the next start, with other notes behind it.
        sent.Id = new Guid(SHA256.HashData(Encoding.UTF8.GetBytes($"{sent.InstallId} {sent.TimeStamp} {JsonSerializer.Serialize(sent.Infos)}")).AsSpan(0, 16))
            .ToString();
        var answer = await rpc.Call(serverUrl, "CrashApi.send", JsonSerializer.Serialize(new[] { sent })).ConfigureAwait(false);
        Tell(answer.IsGood ? Result.VANTOR_RESULT_OK : Result.VANTOR_RESULT_ERROR, callback, userData);
    }

    private unsafe void Tell(Result result, nint callback, nint userData) =>
        rpc.Tasks.Add(() => ((delegate* unmanaged[Cdecl]<int, nint, void>)callback)((int)result, userData));

    private sealed class Report
    {
        public string Id = "";
        public string InstallId = "";
        public long TimeStamp;
        public List<Version> Versions = [];
        public List<Info> Infos = [];
        public List<string> LoadAddresses = [];
        public List<string> LogMessages = [];

        // The backend takes no more than a megabyte, and an endless recursion alone leaves several.
        private const int LongestText = 100_000;
        private int room = 3 * LongestText;

        /// <summary>The beginning of a text, as far as it has room.</summary>
        public string Fit(nint address)
        {
            var text = NativeText.Read(address) ?? "";
            text = text[..Math.Min(text.Length, Math.Min(room, LongestText))];
            room -= text.Length;
            return text;
        }
    }

    private sealed class Version
    {
        public string? Component;

        [System.Runtime.Serialization.DataMember(Name = "Version")]
        public string? VersionText;
    }

    private sealed class Info
    {
        public int Identifier;
        public string? Value;
    }
}
