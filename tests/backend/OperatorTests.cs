using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Data.Sqlite;
using Zell.Clankers.Backend;
using Zell.Clankers.Backend.Matches;
using Zell.Clankers.Backend.Reports;
using Zell.Clankers.Backend.Storage;
using Zell.Clankers.Tests.Services;
using Zell.Engine;
using Zell.Engine.Storage;
using Zell.Vantor;

namespace Zell.Clankers.Tests.Backends;

/// <summary>What the operator of a backend sees and steers.</summary>
public sealed class OperatorTests
{
    [Fact]
    public void MaintenanceIsALineInTheSettingsAndNeedsNoRestart()
    {
        using var folder = DataFolder.Temporary();
        folder.Write("appsettings.json", """{ "Maintenance": false }""");
        using var backend = new RunningBackend("--contentRoot", folder.Path);
        var (_, session) = backend.Login("ann");
        Assert.Equal("false", Maintenance());

        // Half of a file is on the disk while an editor writes it.
        File.WriteAllText(folder.PathOf("appsettings.json"), """{ "Maint""");
        Thread.Sleep(600);
        File.WriteAllText(folder.PathOf("appsettings.json"), """{ "Maintenance": true }""");
        Assert.True(SpinWait.SpinUntil(() => Maintenance() == "true", TimeSpan.FromSeconds(20)));

        string? Maintenance() => (string?)backend.Call(session, "ApplicationSettingsApi.getSettings").AsArray()
            .Single(setting => (string?)setting!["Name"] == "CK.under.maintenance")!["Value"];
    }

    [Fact]
    public void PlayersComeByHttpsWithACertificateOfItsOwnAlsoOnceItIsRenewed()
    {
        using var folder = DataFolder.Temporary();
        using var certificate = WriteCertificate(folder);
        using var backend = new RunningBackend(
            "--urls", "https://127.0.0.1:0;http://127.0.0.1:0", "--Address", "203.0.113.5",
            "--Kestrel:Certificates:Default:Path", folder.PathOf("own.pem"), "--Kestrel:Certificates:Default:KeyPath", folder.PathOf("own.key"));
        Assert.Equal("https", backend.Address.Scheme);
        using (var runtime = new Runtime())
        {
            using var player = new PlayerServices(runtime, serverUrl: backend.Address.ToString(), certificate: certificate.ExportCertificatePem());
            Assert.Equal(100000001, player.Identity.GetCoreUserId());
        }

        // The servers of matches on this machine know no certificate, and perhaps no way out and back in.
        Assert.StartsWith("http://127.0.0.1:", backend.Get<BackendAddress>().ForServer(7), StringComparison.Ordinal);
        Assert.Equal("203.0.113.5", backend.Get<BackendAddress>().ForPlayer(IPAddress.Loopback));

        using var renewed = WriteCertificate(folder);
        Assert.True(SpinWait.SpinUntil(() => FindCertificate(backend) == renewed.Thumbprint, TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public void ReportsAreKeptOnceAndTheOldestOfTheMostMakeRoom()
    {
        using var backend = new RunningBackend("--Reports:Megabytes", "2");
        var reports = backend.Get<ReportDatabase>();
        for (var i = 0; i < 2; i++)
        {
            Send("first", """{"ver":2,"id":8200016,"params":[100000001,"copy",5,"FUNNEL_INSTALL","51",null,3,""]}""");
            backend.Call(null, "CrashApi.send", JsonNode.Parse("""
                {"Id":"crash","InstallId":"copy","TimeStamp":5,"Versions":[{"Component":"buildId","Version":"7"}],"Infos":[{"Identifier":2,"Value":"at Zell"}]}
                """));
        }

        Assert.Equal(1, Count("events WHERE event = 8200016 AND params ->> 6 = 3"));
        Assert.Equal(1, Count("crashes WHERE backtrace = 'at Zell'"));
        using (var test = new StringContent("""{"testName":"roof","mts":5,"captures":[{"id":0,"metrics":[{"name":"FPS avg","value":60.0}]}]}"""))
        using (var answer = backend.Ask(HttpMethod.Put, null, "/rest/performance/test", test))
        {
            Assert.True(answer.IsSuccessStatusCode);
        }

        Assert.Equal(1, Count("performance_tests WHERE captures ->> '$[0].metrics[0].value' = 60"));

        var long_ = new string('x', 10_000);
        for (var i = 0; i < 40; i++)
        {
            Send($"flood {i}", [.. Enumerable.Repeat($$"""{"ver":2,"id":1,"params":["{{long_}}"]}""", 10)]);
        }

        Assert.Equal(0, Count("events WHERE event = 8200016"));
        Assert.Equal(1, Count("crashes"));
        Assert.InRange(Count("events"), 50, 250);
        Assert.InRange(new FileInfo(Path.Combine(backend.Folder, "reports.db")).Length, 1, 3 << 20);

        void Send(string batch, params string[] events) => backend.Call(null, "TrackingApi.send", new JsonObject
        {
            ["Id"] = batch,
            ["InstallId"] = "copy",
            ["Events"] = new JsonArray([.. events.Select(one => JsonNode.Parse(one))]),
        });

        long Count(string rows) => reports.Read(open => open.Value<long>($"SELECT count(*) FROM {rows}"));
    }

    [Fact]
    public void EventsWaitUntilTheBackendCanKeepThem()
    {
        using var backend = new RunningBackend();
        using var runtime = new Runtime();
        var reports = backend.Get<ReportDatabase>();
        reports.Change(open => open.Run("CREATE TRIGGER full BEFORE INSERT ON events BEGIN SELECT RAISE(ABORT, 'disk full'); END")).Wait();
        runtime.DataFolder.Write("nonSynced/events.jsonl", """{"ver":2,"id":8200016,"params":[5],"fill":[null]}""");
        using (new PlayerServices(runtime, serverUrl: backend.Address.ToString()))
        {
            Thread.Sleep(500);
        }

        reports.Change(open => open.Run("DROP TRIGGER full")).Wait();
        using var next = new PlayerServices(runtime, serverUrl: backend.Address.ToString());
        Assert.True(SpinWait.SpinUntil(() => reports.Read(open => open.Value<long>("SELECT count(*) FROM events")) == 1, TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public void OfAnEndlessRecursionTheBeginningIsKept()
    {
        using var backend = new RunningBackend();
        using var runtime = new Runtime();
        using var player = new PlayerServices(runtime, serverUrl: backend.Address.ToString());
        Result? result = null;
        player.CrashReporter.InitCrashData(5);
        player.CrashReporter.AddCrashDataInfo(
            CrashInfoIdentifier.VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_BACKTRACE,
            string.Join('\n', Enumerable.Range(0, 40_000).Select(frame => $"frame {frame} at Game.Run() in game.dll")));
        player.CrashReporter.SendCrashData(came => result = came, out var handler);
        player.RunUntil(() => result is not null);
        handler!.Dispose();
        Assert.Equal(Result.VANTOR_RESULT_OK, result);
        Assert.StartsWith("frame 0 at", backend.Get<ReportDatabase>().Read(open => open.Value<string>("SELECT backtrace FROM crashes")), StringComparison.Ordinal);
    }

    [Fact]
    public async Task ASecondBackendWithTheSameFolderSaysSoAndEnds()
    {
        using var backend = new RunningBackend();
        var refusal = await Assert.ThrowsAsync<InvalidOperationException>(() => BackendServer.Start("--urls", "http://127.0.0.1:0", "--Data", backend.Folder));
        Assert.StartsWith($"Another backend works with {backend.Folder}.", refusal.Message, StringComparison.Ordinal);
        backend.Restart();
    }

    [Fact]
    public async Task ACopyOfTheFileAloneHasWhatWasWrittenAMinuteAgo()
    {
        using var folder = DataFolder.Temporary();
        folder.Write("notes.db", "");
        using var notes = new Notes(folder.PathOf("notes.db"));

        // As long as this is being read, all stays beside the file, as on a full disk.
        var reading = await notes.Change(open =>
        {
            open.Run("INSERT INTO notes VALUES ('kept')");
            open.DefaultTimeout = 1;
            var command = open.CreateCommand();
            command.CommandText = "SELECT text FROM notes";
            var reader = command.ExecuteReader();
            return reader.Read() ? reader : null;
        });
        Thread.Sleep(1500);
        await notes.Change(_ => reading!.Dispose());
        Assert.True(SpinWait.SpinUntil(HasCopyTheNote, TimeSpan.FromSeconds(20)));

        bool HasCopyTheNote()
        {
            File.Copy(folder.PathOf("notes.db"), folder.PathOf("copy.db"), overwrite: true);
            using var copy = new SqliteConnection($"Data Source={folder.PathOf("copy.db")};Pooling=False");
            copy.Open();
            try
            {
                return copy.Value<string>("SELECT text FROM notes") == "kept";
            }
            catch (SqliteException)
            {
                // The table isn't there yet, or the file was just being written.
                return false;
            }
        }
    }

    [Fact]
    public async Task ADamagedDatabaseIsNamed()
    {
        using var folder = DataFolder.Temporary();
        folder.Write("game.db", new string('?', 5000));
        var refusal = await Assert.ThrowsAsync<InvalidDataException>(() => BackendServer.Start("--urls", "http://127.0.0.1:0", "--Data", folder.Path));
        Assert.Contains(folder.PathOf("game.db"), refusal.Message, StringComparison.Ordinal);
    }

    [Fact]
    public async Task ACrashOfAMatchServerIsKeptWithTheLinesWhereItWas()
    {
        using var backend = new RunningBackend();
        var match = await backend.Get<MatchRecords>().Create(new MatchKind(MatchKind.Six, "0.1.0", 0), []);
        await backend.Get<MatchRecords>().NoteServer(match, process: 4711, began: 0);
        File.WriteAllText(Path.Combine(backend.Folder, "servers", "4711.crashreport.json"), """
            { "payload": { "threads": [
                { "stack_frames": [{ "method_name": "Zell.Wait()" }] },
                { "crashed": "true", "stack_frames": [{ "method_name": "Zell.Crash()", "filename": "game.dll" }] }] } }
            """);

        // It ended while the backend was away.
        backend.Restart();
        backend.Restart();
        Assert.Equal("at Zell.Crash() in game.dll \n", backend.Get<ReportDatabase>().Read(open =>
            open.Value<string>("SELECT group_concat(backtrace) FROM crashes WHERE match = ?1", match)));
    }

    [Fact]
    public void APurchaseIsOnTheAccountOrIsRefused()
    {
        using var backend = new RunningBackend();
        var (_, session) = backend.Login("ann");
        var offer = backend.Call(session, "ClankersProductApi.getProducts", 2);
        Assert.Null(backend.Call(session, "ClankersProductApi.purchase", offer.DeepClone())["code"]);
        Assert.NotNull(backend.Call(session, "ClankersProductApi.purchase", offer.DeepClone())["code"]);
        backend.Restart();
        var inventory = backend.Call(session, "ClankersInventoryApi.getInventory");
        Assert.Equal((150, 0), ((int)inventory["C"]!, (int)inventory["Tb"]!));
        Assert.Equal(10, inventory["V"]!.AsArray().Sum(vehicle => (int)vehicle!["Up"]!));
    }

    private static X509Certificate2 WriteCertificate(DataFolder folder)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddIpAddress(IPAddress.Loopback);
        var request = new CertificateRequest("CN=backend", key, HashAlgorithmName.SHA256) { CertificateExtensions = { names.Build() } };
        var certificate = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));

        // In the order that operators are told: without its key a certificate is refused until it changes again.
        folder.Write("own.key", key.ExportPkcs8PrivateKeyPem());
        folder.Write("own.pem", certificate.ExportCertificatePem());
        return certificate;
    }

    private static string? FindCertificate(RunningBackend backend)
    {
        // One address gets only so many connections.
        Thread.Sleep(200);

        // Any free port is another one after each change.
        var addresses = backend.Get<IServer>().Features.GetRequiredFeature<IServerAddressesFeature>().Addresses;
        if (addresses.FirstOrDefault(address => address.StartsWith("https:", StringComparison.Ordinal)) is not { } address)
        {
            return null;
        }

        string? found = null;
        using var handler = new HttpClientHandler { ServerCertificateCustomValidationCallback = (_, shown, _, _) => (found = shown?.Thumbprint) is not null };
        using var client = new HttpClient(handler);
        try
        {
            using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, address));
        }
        catch (HttpRequestException)
        {
            // Just now it begins anew with the other one.
        }

        return found;
    }

    private sealed class Notes(string path) : Database(path, "CREATE TABLE IF NOT EXISTS notes (text TEXT)", TimeSpan.FromMilliseconds(100));
}
