using Zell.Engine.Desktop;

namespace Zell.Clankers.Tests.Desktop;

public sealed class SoundOutputTests
{
    [Fact]
    public void TheMixerIsAskedForSoundEvenWithoutACard()
    {
        using var asked = new CountdownEvent(3);
        using var sound = new SoundOutput(leftAndRight =>
        {
            if (!leftAndRight.IsEmpty && !asked.IsSet)
            {
                asked.Signal();
            }
        });
        Assert.True(asked.Wait(TimeSpan.FromSeconds(10)));
    }
}
