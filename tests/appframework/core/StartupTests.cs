/*
 * Covers how the Bootstrapper runs its list of steps, undoes them and reports failures, and how
 * configurations are found by class. Start builds a bootstrapper from the given steps, Run moves
 * the runtime on by frames, and everything that happens goes into one diary: what steps write, log
 * entries, and "started" or "failed". Take empties the diary, so that the next assertion sees
 * later entries alone. Most steps are small Step classes that can be told to fail in a certain
 * way.
 */
using System.Collections;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Core;

public sealed class StartupTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly List<string> diary = [];

    public StartupTests()
    {
        EngineLog.WrittenOnThisThread += Note;
        Bootstrapper.OnInitialized += () => diary.Add("started");
        Bootstrapper.OnInitializationError += () => diary.Add("failed");
    }

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= Note;
        runtime.Dispose();
    }

    [Fact]
    public void StepsRunOneAfterAnotherAndAreUndoneBackwards()
    {
        var bootstrapper = Start(new First(diary), new Second(diary));
        // The first step begins during activation, before any frame has run.
        Assert.Equal(["First begins"], Take());
        Run(2);
        Assert.Equal(["First goes on", "First ends", "Second begins"], Take());
        Assert.False(Bootstrapper.IsInitialized);
        Run(2);
        Assert.Equal(["Second goes on", "Second ends", "started"], Take());
        Assert.True(Bootstrapper.IsInitialized);
        Assert.NotNull(Bootstrapper.Instance!.GetInitializer<First>());
        // The lookup goes by the exact class: Step is a base of both steps and still finds
        // nothing.
        Assert.Null(Bootstrapper.Instance.GetInitializer<Step>());

        // While one bootstrapper is in place a second does not run its steps, so Third leaves no
        // entry.
        Start(new Third(diary));
        Assert.Empty(Take());
        bootstrapper.Owner.Destroy();
        Run(1);
        Assert.Equal(["Second undone", "First undone"], Take());
        Assert.Null(Bootstrapper.Instance);
    }

    [Fact]
    public void AnEmptyListIsDoneAtOnce()
    {
        Start();
        // No frame has run: without steps the start is over as soon as the object becomes active.
        Assert.Equal(["started"], Take());
    }

    [Theory]
    [InlineData(Fault.Reports)]
    [InlineData(Fault.ThrowsAtOnce)]
    [InlineData(Fault.ThrowsLater)]
    public void TheFirstStepThatFailsEndsTheStart(Fault fault)
    {
        var bootstrapper = Start(new Second(diary) { Fault = fault }, new Third(diary));
        // Even a step that throws at once is not reported inside Start; the failure comes with a
        // later frame.
        Assert.DoesNotContain("failed", diary);
        Run(6);
        Assert.Equal("failed", diary[^1]);
        var message = Assert.Single(diary, entry => entry.StartsWith("log ", StringComparison.Ordinal));
        Assert.Contains("The start-up step Second failed:", message);
        Assert.DoesNotContain("Third begins", diary);
        // Take also clears the diary here, which leaves just the undoing for the last assertion.
        Assert.DoesNotContain("started", Take());
        bootstrapper.Owner.Destroy();
        Run(1);
        // The failed step is undone as well, but Third, which never began, is not.
        Assert.Equal(["Second undone"], Take());
    }

    [Fact]
    public void AListWithTwoStepsOfAClassIsRefused()
    {
        Start(new First(diary), new First(diary));
        Run(2);
        // The list is checked before anything runs, so there is no "First begins".
        Assert.Equal(["log Orvane.Core.Bootstrapper: The start-up step First is in the list twice.", "failed"], Take());
    }

    [Fact]
    public void ConfigurationsAreFoundByTheirClass()
    {
        var (server, folders) = (new ServerConfig(), new FolderConfig());
        Start(new ConfigurationProviderInitializer { ConfigurationProviderPrefab = Provider(server, folders) });
        Assert.Same(server, ConfigurationProvider.Instance!.GetConfiguration<ServerConfig>());
        // Asking for the base class finds nothing, although both configurations derive from it.
        Assert.Null(ConfigurationProvider.Instance.GetConfiguration<BaseGameConfig>());

        // This provider has no configurations; if it took the place of the first, the folders
        // would no longer be found.
        SceneObject.Instantiate(Provider());
        Run(2);
        Assert.Same(folders, ConfigurationProvider.Instance!.GetConfiguration<FolderConfig>());

        // The provider made by the start-up step goes when the bootstrapper is destroyed.
        Bootstrapper.Instance!.Owner.Destroy();
        Run(2);
        Assert.False(ConfigurationProvider.IsInitialized);
        Assert.Null(ConfigurationProvider.Instance);
    }

    [Fact]
    public void TwoConfigurationsOfAClassEndTheStartWithAMessage()
    {
        Start(new ConfigurationProviderInitializer { ConfigurationProviderPrefab = Provider(new ServerConfig(), new ServerConfig()) });
        Run(3);
        Assert.Contains("two configurations of the class ServerConfig", diary[0]);
        Assert.Equal("failed", diary[1]);
        Assert.Equal(2, diary.Count);
    }

    private static Bootstrapper Start(params StartupInitializer[] steps)
    {
        // The object stays inactive until the steps are set, since activation starts the list at
        // once; an active one would find it empty and report success.
        var home = new SceneObject("start") { IsActive = false };
        var bootstrapper = home.Add<Bootstrapper>();
        bootstrapper.Initializers = [.. steps];
        home.SetActive(true);
        return bootstrapper;
    }

    private static SceneObject Provider(params BaseGameConfig[] configs)
    {
        // A template serves as the prefab from which the provider is instantiated.
        var template = SceneObject.CreateTemplate("configuration");
        template.Add<ConfigurationProvider>().Configs = [.. configs];
        return template;
    }

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            runtime.RunFrame(0.01f);
        }
    }

    private string[] Take()
    {
        var taken = diary.ToArray();
        diary.Clear();
        return taken;
    }

    private void Note(LogEntry entry) => diary.Add($"log {entry.Message}");

    public enum Fault
    {
        None,
        Reports,
        ThrowsAtOnce,
        ThrowsLater,
    }

    private abstract class Step(List<string> diary) : StartupInitializer
    {
        public Fault Fault { get; init; }

        public override IEnumerator? Init()
        {
            Write("begins");
            // ThrowsAtOnce fails inside Init, before there is a routine. GoOn is an iterator, so
            // ThrowsLater fails only when the routine is moved on.
            return Fault == Fault.ThrowsAtOnce ? throw new NotSupportedException() : GoOn();
        }

        public override void Destroy() => Write("undone");

        /// <summary>
        /// GetType gives the derived class, so the entries read "First begins" or "Second undone".
        /// </summary>
        private void Write(string what) => diary.Add($"{GetType().Name} {what}");

        private IEnumerator GoOn()
        {
            yield return null;
            Write("goes on");
            switch (Fault)
            {
                case Fault.Reports:
                    // Reporting an error does not stop the routine: it still writes "ends", and
                    // the bootstrapper has to keep the next step from beginning.
                    NotifyInitializationError("no network");
                    break;
                case Fault.ThrowsLater:
                    throw new NotSupportedException();
            }

            Write("ends");
        }
    }

    /// <summary>
    /// The steps need classes of their own, as a list with two of one class is refused.
    /// </summary>
    private sealed class First(List<string> diary) : Step(diary);

    private sealed class Second(List<string> diary) : Step(diary);

    private sealed class Third(List<string> diary) : Step(diary);

    private sealed class ServerConfig : BaseGameConfig;

    private sealed class FolderConfig : BaseGameConfig;
}
