/*
 * Checks that StateAssetLoader runs its queued requests one after the other. A request notes its
 * beginning and end in the shared diary, waits in a routine for its number of frames and then
 * calls Complete, which makes way for the next.
 */
using Orvane.Flow;

namespace Zell.Clankers.Tests.Flow;

public sealed class StateAssetLoaderTests : FlowFixture
{
    [Fact]
    public void RequestsRunOneAtATimeInTheirOrderWhateverBecomesOfThem()
    {
        foreach (var (name, frames) in new[] { ("slow", 3), ("broken", -1), ("last", 1) })
        {
            StateAssetLoader.Instance().EnqueueRequest(new Request(name, frames, Diary));
        }

        // The first request begins within EnqueueRequest, before any frame; the others wait.
        Assert.Equal("slow begins", TakeDiary());
        RunFrames(20);
        Assert.Equal("slow ends, broken begins, last begins, last ends", TakeDiary());
        Assert.Equal(["The content of a state can't be loaded."], TakeErrors());
    }

    private sealed class Request(string name, int frames, List<string> diary) : AssetRequest
    {
        protected override void Load()
        {
            diary.Add($"{name} begins");
            // Throws before Complete is reached, and the queue must move on all the same.
            if (frames < 0)
            {
                throw new NotSupportedException();
            }

            Zell.Engine.Runtime.Current.Routines.Start(Wait());
        }

        protected override void Unload()
        {
        }

        private System.Collections.IEnumerator Wait()
        {
            for (var i = 0; i < frames; i++)
            {
                yield return null;
            }

            diary.Add($"{name} ends");
            Complete(RequestStatus.Done);
        }
    }
}
