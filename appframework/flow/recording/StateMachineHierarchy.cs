namespace Orvane.Flow;

/// <summary>The tree of a machine's states, or of the graphs they are built from, to find one by name.</summary>
public sealed class StateMachineHierarchy(IInspectableState root)
{
    public IInspectableState StateRoot { get; } = root;

    public HierarchyElement HierarchyRoot { get; } = new(root);

    /// <summary>The first state of that name, from the top down.</summary>
    public HierarchyElement? FindAnyState(string stateName) => FindAnyState(HierarchyRoot, stateName);

    /// <inheritdoc cref="FindAnyState(string)"/>
    public HierarchyElement? FindAnyState(HierarchyElement element, string stateName)
    {
        if (element.State.Name == stateName)
        {
            return element;
        }

        foreach (var child in element.Children)
        {
            if (FindAnyState(child, stateName) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>The state at "/Main/Lobby" from the root down, or, without the first slash, from the first state of that name on.</summary>
    public HierarchyElement? FindState(string fullPath)
    {
        var names = (fullPath.StartsWith('/') ? "Root" + fullPath : fullPath).Split('/');
        var found = FindAnyState(names[0]);
        foreach (var name in names.Skip(1))
        {
            found = found?.Children.Find(child => child.State.Name == name);
        }

        return found;
    }

    public sealed class HierarchyElement(IInspectableState state)
    {
        public IInspectableState State { get; } = state;

        public bool Expanded { get; set; } = true;

        public List<HierarchyElement> Children { get; } =
        [
            .. state.InnerStates.Select(inner => inner.RuntimeStateReference)
                .OfType<IInspectableState>()
                .Select(inner => new HierarchyElement(inner)),
        ];
    }
}
