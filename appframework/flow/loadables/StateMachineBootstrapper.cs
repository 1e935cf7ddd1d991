using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Holds a program's registries in its first scene: loading them with it fills them.</summary>
public sealed class StateMachineBootstrapper : Behaviour
{
    public StateMachineClassCreator? ClassCreator { get; set; }

    public StateMachineStateConfigRegistry? StateConfigRegistry { get; set; }
}
