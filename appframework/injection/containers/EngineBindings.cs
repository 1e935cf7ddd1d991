using Zell.Engine.Scenes;

namespace Orvane.Injection;

/// <summary>Binds to a behaviour of a scene object: the given one, the one found by name, or a new one.</summary>
public sealed record SceneObjectBinding(Type Type, string? Name = null, SceneObject? SceneObject = null);

/// <summary>Binds to a behaviour of a new copy of a template, or to the copy itself.</summary>
public sealed record TemplateBinding(Type Type, SceneObject Template);
