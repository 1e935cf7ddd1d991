namespace Zell.Clankers.Simulation;

/// <summary>What the tuning tool knows of a vehicle.</summary>
public sealed class TinkerbenchVehicle
{
    public string name = "";

    /// <summary>The top speed.</summary>
    public float ts;

    public float acceleration;
}

/// <summary>A configuration that gives the tuning tool its figures.</summary>
public interface IVehicleSerializable
{
    void OnSerialize(TinkerbenchVehicle vehicle);
}

/// <summary>A configuration that takes its figures from the tuning tool.</summary>
public interface IVehicleDeserializable
{
    void OnDeserialize(TinkerbenchVehicle vehicle);
}
