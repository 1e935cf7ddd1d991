using System.Security.Cryptography;
using System.Text;
using Zell.Clankers.Backend.Storage;

namespace Zell.Clankers.Backend.Matches;

/// <summary>
/// Each match has a key of its own, with which its server signs what it reports. All come from one random key on this machine's
/// disk, so that a server can still report after the backend has been started anew.
/// </summary>
internal sealed class SigningKeys
{
    private readonly byte[] master;

    public SigningKeys(DataFolders folders)
    {
        var path = folders.File("signing.key");
        if (!File.Exists(path))
        {
            DataFolders.WriteSecret(path, RandomNumberGenerator.GetBytes(32));
        }

        master = File.ReadAllBytes(path);
        if (master.Length != 32)
        {
            throw new InvalidDataException($"{path} holds no key. Delete it to get a new one; matches that run now then can't report.");
        }
    }

    public string Of(long match) => Convert.ToHexString(HMACSHA256.HashData(master, Encoding.ASCII.GetBytes($"match {match}")));

    public bool IsSigned(long match, ReadOnlySpan<byte> body, string signature)
    {
        Span<byte> given = stackalloc byte[64];
        return Convert.TryFromBase64String(signature, given, out var length)
            && CryptographicOperations.FixedTimeEquals(given[..length], HMACSHA256.HashData(Encoding.ASCII.GetBytes(Of(match)), body));
    }
}
