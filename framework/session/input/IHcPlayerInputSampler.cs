using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Where a player's input comes from: a person at the controls, or a bot.</summary>
public interface IHcPlayerInputSampler<T> where T : struct, IComponent
{
    /// <summary>The input for the fixed step that begins; asked once a step.</summary>
    T SampleInput();
}
