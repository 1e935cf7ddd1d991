/*
 * Covers the order in which a signal calls its listeners and what happens when they change the
 * signal, throw or disappear while it is in use. Listeners write to the shared calls list, and
 * Take returns and empties it, so each assertion sees the entries since the one before. Strong
 * listeners stay until removed, while weak ones also go when their object is collected or
 * destroyed.
 */
using System.Runtime.CompilerServices;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Core;

public class SignalTests
{
    private readonly Signal<int> signal = new();
    private readonly List<string> calls = [];

    [Fact]
    public void ChangesMadeWhileItEmitsCountFromTheNextEmission()
    {
        signal.AddListener(Leave);
        signal.AddListener(Invite);
        signal.AddListener(Write);
        // Leave is still heard once, and the Write that Invite adds is not called yet. The second
        // emission then finds two Writes and nothing else.
        signal.Emit(1);
        Assert.Equal(["leave 1", "invite 1", "write 1"], Take());

        signal.Emit(2);
        Assert.Equal(["write 2", "write 2"], Take());

        void Leave(int value)
        {
            calls.Add($"leave {value}");
            signal.RemoveListener(Leave);
        }

        void Invite(int value)
        {
            calls.Add($"invite {value}");
            signal.AddListener(Write);
            signal.RemoveListener(Invite);
        }
    }

    [Fact]
    public void AfterAResetOnlyLaterListenersStay()
    {
        signal.AddListener(Write);
        signal.AddListener(Restart);
        signal.Emit(1);
        signal.Emit(2);
        Assert.Equal(["write 1", "later 2"], Take());

        void Restart(int value)
        {
            // Reset also drops Write and Restart, so the second emission reaches just the listener
            // added after it.
            signal.Reset();
            signal.AddListener(later => calls.Add($"later {later}"));
        }
    }

    [Fact]
    public void AListenerThatThrowsCanBeRemoved()
    {
        signal.AddListener(Fail);
        signal.AddListener(Write);
        // The exception comes out of Emit, and Write, standing behind Fail, is not called. The
        // signal must still accept changes and emit afterwards.
        Assert.Throws<NotSupportedException>(() => signal.Emit(1));
        Assert.Empty(Take());

        signal.RemoveListener(Fail);
        signal.Emit(2);
        Assert.Equal(["write 2"], Take());

        static void Fail(int value) => throw new NotSupportedException();
    }

    [Fact]
    public void AListenerMayEmitTheSignalAgain()
    {
        signal.AddListener(Repeat);
        signal.AddListener(Write);
        // Repeat removes itself and emits 1 from within, so Write hears 1 before the outer
        // emission gets to it with 2.
        signal.Emit(2);
        Assert.Equal(["write 1", "write 2"], Take());
        // Had Repeat stayed, this would also bring 4, 3, 2 and 1.
        signal.Emit(5);
        Assert.Equal(["write 5"], Take());

        void Repeat(int value)
        {
            signal.RemoveListener(Repeat);
            if (value > 1)
            {
                signal.Emit(value - 1);
            }
        }
    }

    [Fact]
    public void OneOfTwoEqualListenersIsRemoved()
    {
        signal.AddListener(Write);
        signal.AddListener(Write);
        // Both listeners are strong, so the weak removal must leave them alone; RemoveListener
        // then takes one of the two.
        signal.RemoveWeakListener(Write);
        signal.RemoveListener(Write);
        signal.Emit(1);
        Assert.Equal(["write 1"], Take());
    }

    [Fact]
    public void WeakListenersGoWithTheirObjects()
    {
        var kept = new Ear(calls, "kept");
        signal.AddWeakListener(kept.Hear);
        EmitToTemporary();
        Assert.Equal(["kept 1", "temporary 1"], Take());

        GC.Collect();
        signal.Emit(2);
        Assert.Equal(["kept 2"], Take());

        signal.RemoveWeakListener(kept.Hear);
        signal.Emit(3);
        Assert.Empty(Take());
        // Without this the collector could take kept before the last emission, and the removal
        // would prove nothing.
        GC.KeepAlive(kept);

        // A static method has no object whose life could bound the listener, so it is refused.
        Assert.Throws<ArgumentException>(() => signal.AddWeakListener(HearNothing));

        // Inlining could leave a reference to temporary in the test's own frame, and GC.Collect
        // might then not free it.
        [MethodImpl(MethodImplOptions.NoInlining)]
        void EmitToTemporary()
        {
            var temporary = new Ear(calls, "temporary");
            signal.AddWeakListener(temporary.Hear);
            signal.Emit(1);
            GC.KeepAlive(temporary);
        }

        static void HearNothing(int value)
        {
        }
    }

    [Fact]
    public void ADestroyedBehaviourHearsNothing()
    {
        using var runtime = new Runtime();
        var ear = new SceneObject("ear").Add<EarBehaviour>();
        signal.AddWeakListener(ear.Hear);
        signal.Emit(1);
        ear.Owner.Destroy();
        // The test still holds ear, so it is the destruction, not a collection, that must silence
        // it, and without a frame in between.
        signal.Emit(1);
        Assert.Equal(1, ear.Heard);
    }

    [Fact]
    public void EmittingAllocatesNothing()
    {
        var ear = new Ear([], "");
        // Count just adds a number; Hear would build a string and spoil the measurement.
        signal.AddListener(ear.Count);
        signal.AddWeakListener(ear.Count);
        Assert.Equal(0, Allocations.Of(() => signal.Emit(1)));
    }

    private void Write(int value) => calls.Add($"write {value}");

    private string[] Take()
    {
        var taken = calls.ToArray();
        calls.Clear();
        return taken;
    }

    private sealed class Ear(List<string> calls, string name)
    {
        private int count;

        public void Hear(int value) => calls.Add($"{name} {value}");

        public void Count(int value) => count += value;
    }

    private sealed class EarBehaviour : Behaviour
    {
        public int Heard { get; private set; }

        public void Hear(int value) => Heard += value;
    }
}
