using Zell.Engine.Content;
using Zell.Engine.Sound;
using Zell.Engine.Storage;

namespace Zell.Clankers.Road;

/// <summary>Loads banks of sounds, and on the way writes them to the folder of the mixer, unless the same ones are there.</summary>
public sealed class SoundBankAssetProvider(DataFolder data)
{
    /// <summary>Where the content has what is to be brought; the rest of the key is that of the sounds.</summary>
    public const string Folder = "delivered/";

    private const string HashEnding = ".md5";

    public SoundBankAsset Provide(ContentFile file)
    {
        var streamed = file.Location.Entry.Dependencies.Where(key => key.StartsWith(Folder, StringComparison.Ordinal));
        var bank = new SoundBankAsset(FileNameOf(file), file.ReadBytes(), DataOf(file), [.. streamed.Select(file.Load<StreamedSoundAsset>)]);
        UpdateSoundFileIfNecessary(bank);
        foreach (var asset in bank.StreamedAssets)
        {
            UpdateSoundFileIfNecessary(asset);
        }

        return bank;
    }

    internal static StreamedSoundAsset ProvideStreamed(ContentFile file) => new(FileNameOf(file), file.ReadBytes(), DataOf(file));

    private static string FileNameOf(ContentFile file) => SoundBank.FileNameOf(file.Location.PrimaryKey[Folder.Length..]);

    private static Func<byte[]> DataOf(ContentFile file)
    {
        var key = file.Location.PrimaryKey[Folder.Length..];
        return file.Location.Catalog.Locate(key, typeof(object)) is [var sounds, ..]
            ? () => File.ReadAllBytes(sounds.InternalId)
            : throw new ContentException($"Unable to load dependent bundle from location {file.Location}");
    }

    /// <summary>The digest comes last: after a crash in between the file is written again.</summary>
    private void UpdateSoundFileIfNecessary(SoundFileAsset asset)
    {
        var name = asset.GetFileName();
        if (name.Length == 0 || name is "." or ".." || name.IndexOfAny(['/', '\\', ':']) >= 0)
        {
            throw new ContentException($"'{name}' is no plain name of a file.");
        }

        var path = $"{SoundBank.Folder}/{name}";
        if (data.Has(path) && data.ReadBytes(path + HashEnding) is { } known && known.AsSpan().SequenceEqual(asset.GetHash()))
        {
            return;
        }

        data.Write(path, asset.GetData());
        data.Write(path + HashEnding, asset.GetHash());
    }
}
