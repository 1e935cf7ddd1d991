using System.Diagnostics;
using System.Reflection;

namespace Zell.Clankers.Tests;

/// <summary>Computes something in a new process, to see that it does not depend on this one. The tests are that program too.</summary>
internal static class OtherProcess
{
    /// <param name="compute">A static method without parameters.</param>
    /// <param name="environment">Variables that the other process gets besides ours.</param>
    internal static string Run(Func<string> compute, params (string Name, string Value)[] environment)
    {
        var start = new ProcessStartInfo(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet") { RedirectStandardOutput = true };
        start.ArgumentList.Add(typeof(OtherProcess).Assembly.Location);
        start.ArgumentList.Add(compute.Method.DeclaringType!.FullName!);
        start.ArgumentList.Add(compute.Method.Name);
        foreach (var (name, value) in environment)
        {
            start.Environment[name] = value;
        }

        using var process = Process.Start(start)!;
        if (!process.WaitForExit(TimeSpan.FromMinutes(5)))
        {
            process.Kill();
            throw new InvalidOperationException("The other process doesn't come to its end.");
        }

        var answer = process.StandardOutput.ReadToEnd();
        return process.ExitCode == 0 ? answer : throw new InvalidOperationException($"The other process ended with {process.ExitCode}.");
    }

    /// <summary>What the other process was told besides.</summary>
    internal static string[] Arguments { get; private set; } = [];

    /// <summary>How to start the other process from elsewhere.</summary>
    internal static string CommandLine(Action run) =>
        $"\"{Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet"}\" \"{typeof(OtherProcess).Assembly.Location}\" "
        + $"{run.Method.DeclaringType!.FullName} {run.Method.Name}";

    private static void Main(string[] arguments)
    {
        if (arguments is [var type, var method, .. var others])
        {
            Arguments = others;
            const BindingFlags any = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
            Console.Write(Type.GetType(type, throwOnError: true)!.GetMethod(method, any)!.Invoke(null, null));
        }
    }
}
