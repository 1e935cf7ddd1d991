using Zell.Engine;

namespace Zell.Clankers.Road;

/// <summary>Lets the content system bring sounds to the folder of the mixer.</summary>
public static class SoundBankContent
{
    public static void Init()
    {
        var provider = new SoundBankAssetProvider(Runtime.Current.DataFolder);
        Runtime.Current.Content.Register(provider.Provide);
        Runtime.Current.Content.Register(SoundBankAssetProvider.ProvideStreamed);
    }
}
