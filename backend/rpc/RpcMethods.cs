using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Clankers.Backend.Rpc;

/// <summary>Who calls: from where, with which version of the game, and as which player, if as one.</summary>
internal sealed record Caller(HttpContext Request, long Player)
{
    public string Version => Request.Request.Headers["x-zell-version"].ToString() is var version && version.Length <= 40 ? version : "";
}

/// <summary>A result that is JSON already.</summary>
internal sealed record JsonText(string Text);

/// <summary>All methods that can be called, by name.</summary>
internal sealed class RpcMethods
{
    /// <summary>Records of the wire are plain fields, and a null is left out.</summary>
    public static readonly JsonSerializerOptions Json = new()
    {
        IncludeFields = true,
        MaxDepth = 16,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    private readonly Dictionary<string, Method> methods = [];

    /// <summary>A method that anybody may call.</summary>
    public void Open<TParameter>(string name, Func<Caller, TParameter, Task<object?>> method) =>
        methods.Add(name, new Method(false, (caller, parameters) => method(caller, First<TParameter>(parameters))));

    /// <summary>A method for players who are logged in.</summary>
    public void ForPlayers<TParameter>(string name, Func<Caller, TParameter, Task<object?>> method) =>
        methods.Add(name, new Method(true, (caller, parameters) => method(caller, First<TParameter>(parameters))));

    /// <summary>A method for players who are logged in, without parameters.</summary>
    public void ForPlayers(string name, Func<Caller, object?> method) =>
        methods.Add(name, new Method(true, (caller, _) => Task.FromResult(method(caller))));

    /// <summary>A method for players that takes and gives JSON text.</summary>
    public void ForPlayers(string name, Func<long, string, string> method) =>
        methods.Add(name, new Method(true, (caller, parameters) =>
            Task.FromResult<object?>(new JsonText(method(caller.Player, parameters.ValueKind == JsonValueKind.Undefined ? "[]" : parameters.GetRawText())))));

    public Method? Find(string name) => methods.GetValueOrDefault(name);

    private static T First<T>(JsonElement parameters)
    {
        try
        {
            if (parameters.ValueKind == JsonValueKind.Array && parameters.GetArrayLength() == 1 && parameters[0].Deserialize<T>(Json) is { } first)
            {
                return first;
            }
        }
        catch (JsonException)
        {
            // Refused below, like anything else that isn't what the method takes.
        }

        throw RpcException.Invalid($"One {typeof(T).Name} is expected.");
    }

    public sealed record Method(bool NeedsPlayer, Func<Caller, JsonElement, Task<object?>> Call);
}
