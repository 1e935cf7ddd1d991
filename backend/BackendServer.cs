using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.Logging.Console;
using Zell.Clankers.Backend.Limits;
using Zell.Clankers.Backend.Matches;
using Zell.Clankers.Backend.Players;
using Zell.Clankers.Backend.Reports;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Backend.Storage;

namespace Zell.Clankers.Backend;

/// <summary>The whole backend: put together, started, and ended in order.</summary>
internal sealed class BackendServer : IAsyncDisposable
{
    private const string DefaultAddress = "http://127.0.0.1:8081";

    private readonly WebApplication application;

    private BackendServer(WebApplication application) => this.application = application;

    /// <summary>Done once somebody ends the program.</summary>
    public Task Ended => application.WaitForShutdownAsync();

    /// <summary>The first address at which it answers.</summary>
    public Uri Address => new(application.Urls.First());

    public IServiceProvider Services => application.Services;

    /// <param name="arguments">Settings of ASP.NET, such as <c>--urls http://0.0.0.0:8081</c> or <c>--Data FOLDER</c>.</param>
    public static async Task<BackendServer> Start(params string[] arguments)
    {
        var application = Build(arguments);
        var server = new BackendServer(application);
        try
        {
            AddMethods(application.Services);
            await application.StartAsync();
            application.Services.GetRequiredService<BackendAddress>().Learn(application.Urls);
            application.Services.GetRequiredService<QosEcho>().Start(server.Address);
            await application.Services.GetRequiredService<MatchServers>().Adopt();
            server.Greet();
            return server;
        }
        catch
        {
            await server.DisposeAsync();
            throw;
        }
    }

    public async ValueTask DisposeAsync()
    {
        await application.StopAsync();
        await application.DisposeAsync();
    }

    private static WebApplication Build(string[] arguments)
    {
        // Settings lie where the program was started, or beside it.
        var isChosen = File.Exists("appsettings.json") || Array.Exists(arguments, argument => argument.StartsWith("--contentRoot", StringComparison.OrdinalIgnoreCase));
        var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions { Args = arguments, ContentRootPath = isChosen ? null : AppContext.BaseDirectory });
        builder.WebHost.UseKestrelHttpsConfiguration();
        builder.Logging.ClearProviders().AddSimpleConsole(Plain).AddFilter("Microsoft", LogLevel.Warning);
        builder.WebHost.ConfigureKestrel(Limit);

        // A file that is being edited may be broken for a moment.
        builder.Configuration.SetFileLoadExceptionHandler(failure =>
        {
            failure.Ignore = true;
            Console.Error.WriteLine(failure.Exception.Message);
        });

        Listen(builder.Configuration);
        AddServices(builder.Services);
        var application = builder.Build();
        application.UseMiddleware<RequestLimiter>();
        application.MapPost("/", RpcEndpoint.Answer);
        application.MapPost("/servers/{match:long}", (long match, HttpContext context, SecureEndpoint endpoint) => endpoint.Answer(context, match));
        application.MapMatchmaker();
        application.MapPerformanceTests();
        return application;
    }

    /// <summary>As endpoints of Kestrel, addresses take up a renewed certificate by themselves. Those of "urls" would keep the old one.</summary>
    private static void Listen(ConfigurationManager configuration)
    {
        if (!configuration.GetSection("Kestrel:Endpoints").Exists())
        {
            const string none = ";";
            var addresses = Complete(configuration["urls"]).Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            configuration.AddInMemoryCollection(addresses
                .Select((address, index) => KeyValuePair.Create<string, string?>($"Kestrel:Endpoints:{index}:Url", address))
                .Append(new("urls", none)));
        }
    }

    /// <summary>Players may all come by https. The servers of matches on this machine don't: no certificate is made out to it.</summary>
    private static string Complete(string? addresses) =>
        string.IsNullOrEmpty(addresses) ? DefaultAddress
        : addresses.Contains("http:", StringComparison.OrdinalIgnoreCase) ? addresses
        : $"{addresses};{DefaultAddress}";

    private static void AddServices(IServiceCollection services)
    {
        services.AddSingleton<DataFolders>();
        services.AddSingleton<GameDatabase>();
        services.AddSingleton<ReportDatabase>();
        services.AddSingleton<ReportStore>();
        services.AddSingleton<RequestLimits>();
        services.AddSingleton<RemoteSettings>();
        services.AddSingleton<RpcMethods>();
        services.AddSingleton<Sessions>();
        services.AddSingleton<AccountTable>();
        services.AddSingleton<BackendAddress>();
        services.AddSingleton<QosEcho>();
        services.AddSingleton<SigningKeys>();
        services.AddSingleton<MatchRecords>();
        services.AddSingleton<SecureEndpoint>();
        services.AddSingleton<MatchServers>();
        services.AddSingleton<Matchmaker>();
        services.AddHostedService(provider => provider.GetRequiredService<Matchmaker>());
        services.AddHostedService<Upkeep>();
    }

    private static void AddMethods(IServiceProvider services)
    {
        var methods = services.GetRequiredService<RpcMethods>();
        methods.AddPlayerMethods(services.GetRequiredService<Sessions>(), services.GetRequiredService<AccountTable>(), services.GetRequiredService<RemoteSettings>());
        methods.AddMatchMethods(services.GetRequiredService<Matchmaker>(), services.GetRequiredService<MatchRecords>());
        methods.AddReportMethods(services.GetRequiredService<ReportStore>());
    }

    private static void Plain(SimpleConsoleFormatterOptions options)
    {
        options.SingleLine = true;
        options.TimestampFormat = "HH:mm:ss ";
    }

    private static void Limit(KestrelServerOptions options)
    {
        options.AddServerHeader = false;
        options.Limits.MaxRequestBodySize = RequestLimits.MostBytes;
        options.Limits.KeepAliveTimeout = TimeSpan.FromSeconds(20);
        options.Limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
        var limits = options.ApplicationServices.GetRequiredService<RequestLimits>();
        options.ConfigureEndpointDefaults(endpoint => endpoint.Use(next => connection => limits.Serve(connection, next)));
    }

    private void Greet()
    {
        var addresses = application.Urls.Select(url => new Uri(url)).ToList();
        var log = application.Services.GetRequiredService<ILoggerFactory>().CreateLogger("Backend");
        foreach (var open in addresses.Where(address => address is { Scheme: "http", IsLoopback: false }))
        {
            log.LogWarning("{Address} is open to others without https: whoever is on the way can read along.", open);
        }

        var server = ServerCommand.From(application.Configuration)[0];
        if (Path.IsPathFullyQualified(server) && !File.Exists(server))
        {
            log.LogWarning("No match can begin, as there is no {Server}. Publish the game into the folder of the backend, too.", server);
        }

        var program = OperatingSystem.IsWindows() ? @".\clankers" : "./clankers";
        Console.WriteLine($"To play: dotnet run --project app -- -backend {Reachable(addresses[0])}   (or {program} -backend ...)");
        Console.WriteLine($"Accounts and results: {application.Services.GetRequiredService<DataFolders>().Path}");
    }

    /// <summary>"Any address" is none that a player could type.</summary>
    private static string Reachable(Uri address) => address.Host is "0.0.0.0" or "[::]"
        ? $"{address.Scheme}://{System.Net.Dns.GetHostName()}:{address.Port}"
        : address.GetLeftPart(UriPartial.Authority);
}
