using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Zell.Clankers.Backend.Players;

/// <summary>Keys are handed out once; what is kept of them is a hash. They are random, so a plain one is enough.</summary>
internal static class Secrets
{
    public static string New() => Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));

    public static byte[] Hash(string key) => SHA256.HashData(Encoding.UTF8.GetBytes(key));
}
