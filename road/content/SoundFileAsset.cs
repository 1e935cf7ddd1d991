namespace Zell.Clankers.Road;

/// <summary>A file for the mixer, on its way to this machine.</summary>
/// <param name="fileName">Its name in the folder of the mixer.</param>
/// <param name="hash">The digest that it had when the content was built.</param>
/// <param name="data">Reads it; most starts find it in place and never ask.</param>
public abstract class SoundFileAsset(string fileName, byte[] hash, Func<byte[]> data)
{
    public string GetFileName() => fileName;

    public byte[] GetHash() => hash;

    public byte[] GetData() => data();
}

/// <summary>A bank of sounds, and the files that are read while they play.</summary>
public sealed class SoundBankAsset(string fileName, byte[] hash, Func<byte[]> data, IReadOnlyList<StreamedSoundAsset> streamedAssets)
    : SoundFileAsset(fileName, hash, data)
{
    public IReadOnlyList<StreamedSoundAsset> StreamedAssets => streamedAssets;
}

/// <summary>A piece of music.</summary>
public sealed class StreamedSoundAsset(string fileName, byte[] hash, Func<byte[]> data) : SoundFileAsset(fileName, hash, data);
