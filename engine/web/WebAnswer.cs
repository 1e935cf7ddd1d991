using System.Net;

namespace Zell.Engine.Web;

/// <summary>What a web server answered.</summary>
/// <param name="Status">How it went, as the server sees it.</param>
/// <param name="Body">The whole answer.</param>
/// <param name="RetryAfter">For how long the server asks to be left alone.</param>
public sealed record WebAnswer(HttpStatusCode Status, byte[] Body, TimeSpan? RetryAfter);
