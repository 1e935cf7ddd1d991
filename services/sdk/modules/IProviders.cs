namespace Zell.Vantor;

public interface ISessionKeyProvider : IVantorModule
{
    /// <summary>The key of the player who is logged in; else empty. A secret: it stands in no log.</summary>
    string Get();
}

public interface ICuidProvider : IVantorModule;

public interface ISignInSourceProvider : IVantorModule;
