using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Shows items, each by a copy of one template below this object. Copies are used again, so showing others costs little.</summary>
public sealed class ItemList : Behaviour
{
    private readonly List<SceneObject> rows = [];

    /// <summary>A row was clicked: which one.</summary>
    public event Action<int>? Chosen;

    public SceneObject? Template { get; set; }

    /// <summary>How many items are shown.</summary>
    public int Count { get; private set; }

    /// <param name="items">What to show, the first one first.</param>
    /// <param name="fill">Writes an item into its row, given as that part of the template which shows it.</param>
    public void Show<TRow, TItem>(IReadOnlyList<TItem> items, Action<TRow, TItem> fill)
        where TRow : class
    {
        Count = items.Count;
        for (var i = 0; i < items.Count; i++)
        {
            if (i == rows.Count)
            {
                AddRow(i);
            }

            rows[i].IsActive = true;
            fill(RowAt<TRow>(i), items[i]);
        }

        for (var i = items.Count; i < rows.Count; i++)
        {
            rows[i].IsActive = false;
        }

        Owner.Get<Layout>()?.Arrange();
    }

    public TRow RowAt<TRow>(int index)
        where TRow : class =>
        rows[index].Get<TRow>() ?? throw new InvalidOperationException($"'{rows[index].Path}' has no {typeof(TRow).Name}.");

    private void AddRow(int index)
    {
        var row = SceneObject.Instantiate(Template ?? throw new InvalidOperationException($"'{Owner.Path}' has no template for its rows."), Owner);
        if (row.Get<Button>() is { } button)
        {
            button.Clicked += () => Chosen?.Invoke(index);
        }

        rows.Add(row);
    }
}
