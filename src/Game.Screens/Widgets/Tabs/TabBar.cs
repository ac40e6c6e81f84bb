using System.Collections;

namespace Game.Screens.Widgets;

/// <summary>A tab of a screen.</summary>
/// <param name="Key">Key of its name.</param>
/// <param name="Icon">The name of its icon.</param>
public abstract partial record Tab(string Key, string Icon)
{
    [Bind] public partial bool IsVisible { get; set; } = true;

    /// <summary>The number on the tab's badge.</summary>
    [Bind] public partial int News { get; set; }

    /// <summary>Whether the page has nothing to show, so that its tab is pale.</summary>
    [Bind] public partial bool IsEmpty { get; set; }

    [Bind] public float Opacity => IsEmpty ? 0.55f : 1;

    /// <summary>Whether the tab's page is visible. Setting it counts as the player's choice.</summary>
    public abstract bool IsSelected { get; set; }
}

/// <param name="Type">The page that belongs to the tab.</param>
/// <inheritdoc/>
public sealed record Tab<T>(T Type, string Key, string Icon = "") : Tab(Key, Icon) where T : struct, Enum
{
    internal TabBar<T> Bar { get; set; } = null!;

    public override bool IsSelected
    {
        get => Bar.Selected.Equals(Type);
        set
        {
            if (value)
                Bar.Choose(Type);
        }
    }
}

/// <summary>The tabs of a screen. <c>&lt;TabRow tabs="{Tabs}"/&gt;</c> shows them.</summary>
public sealed partial class TabBar<T> : IReadOnlyList<Tab<T>> where T : struct, Enum
{
    private readonly Tab<T>[] _tabs;

    public TabBar(params Tab<T>[] tabs)
    {
        _tabs = tabs;
        foreach (var tab in tabs)
            tab.Bar = this;

        Selected = tabs[0].Type;
    }

    /// <summary>The selected page. Setting it does not raise <see cref="TabChanged"/>, which only the player's taps do.</summary>
    [Bind] public partial T Selected { get; set; }

    /// <summary>Whether the player can select another page.</summary>
    public bool IsSelectionEnabled { get; set; } = true;

    /// <summary>Raised when the player selects a page.</summary>
    public event Action<T>? TabChanged;

    public int Count => _tabs.Length;
    public Tab<T> this[int index] => _tabs[index];
    public Tab<T> this[T type] => Array.Find(_tabs, tab => tab.Type.Equals(type)) ?? throw new KeyNotFoundException($"There is no tab {type}.");

    public IEnumerator<Tab<T>> GetEnumerator() => ((IEnumerable<Tab<T>>)_tabs).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal void Choose(T type)
    {
        if (!IsSelectionEnabled || Selected.Equals(type))
            return;

        Selected = type;
        TabChanged?.Invoke(type);
    }
}
