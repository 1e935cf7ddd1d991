namespace Zell.Halcyon.Net;

/// <summary>Something as it was at a tick.</summary>
public interface IHcNetSnapshot
{
    /// <summary>The tick. 0 stands for none.</summary>
    uint Tick { get; set; }
}
