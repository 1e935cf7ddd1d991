using Zell.Engine.Content;

namespace Zell.Engine.Devices;

/// <summary>Actions that belong together, such as those of driving.</summary>
[Authored]
public sealed class InputActionMap
{
    public List<InputAction> Actions { get; set; } = [];

    public InputAction? Find(string name) => Actions.Find(action => action.Name == name);

    public InputAction Add(string name, params ReadOnlySpan<InputBinding> bindings)
    {
        if (Find(name) is not null)
        {
            throw new ArgumentException($"There is an action '{name}' already.", nameof(name));
        }

        var action = new InputAction { Name = name, Bindings = [.. bindings] };
        Actions.Add(action);
        return action;
    }

    public void Enable() => Actions.ForEach(static action => action.Enable());

    public void Disable() => Actions.ForEach(static action => action.Disable());
}
