using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Loads the sounds that the start has brought to this machine.</summary>
public sealed class DeliveredSounds : Behaviour
{
    protected override void OnEnable() => Runtime.Current.Sounds.Load(Runtime.Current.DataFolder);
}
