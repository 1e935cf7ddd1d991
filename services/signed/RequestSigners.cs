using System.Security.Cryptography;
using System.Text;

namespace Zell.Clankers.Services;

public interface IRequestSigner
{
    void SignRequest(PostRequest request);
}

/// <summary>Proves with a shared secret who sent a request, and that nobody has changed it.</summary>
public sealed class HmacSha256RequestSigner : IRequestSigner
{
    public const string Header = "x-zell-request-signature";

    private readonly byte[] key;

    public HmacSha256RequestSigner(string secret) => key = string.IsNullOrEmpty(secret)
        ? throw new ArgumentException("secret can not be null nor empty")
        : Encoding.ASCII.GetBytes(secret);

    public void SignRequest(PostRequest request) => request.SetHeader(Header, Convert.ToBase64String(HMACSHA256.HashData(key, request.Body)));
}

/// <summary>Leaves requests as they are.</summary>
public sealed class VoidRequestSigner : IRequestSigner
{
    public void SignRequest(PostRequest request)
    {
    }
}
