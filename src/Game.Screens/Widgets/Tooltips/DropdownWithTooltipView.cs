using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>An option of a dropdown.</summary>
/// <param name="Key">The option's id, and the key of its name.</param>
/// <param name="DescriptionKey">Key of the text below the name; empty for none.</param>
public sealed record DropdownOption(string Key, string DescriptionKey = "")
{
    private const float PlainHeight = 78;
    private const float HeightWithDescription = 122;

    internal DropdownWithTooltipView? Owner { get; init; }

    public float Height => DescriptionKey.Length > 0 ? HeightWithDescription : PlainHeight;

    public bool IsSelected => Owner.Exists() && Owner.SelectedOptionKey == Key;
}

/// <summary>A dropdown: shows the selected option, and all options in a balloon after a tap.</summary>
public sealed partial class DropdownWithTooltipView : UiBehaviour, ISelectHandler, IDeselectHandler, IOpened
{
    [Dependency] private partial EventSystem Events { get; }

    public const string NotFound = "not_found";

    [Part] private RectTransform _balloon = null!;

    private Action? _onOptionSelected;
    private RaisedPart? _raised;

    [Bind] public partial bool IsOpen { get; set; }
    [Bind] public partial string Chosen { get; set; } = "";
    [Bind] public partial IReadOnlyList<DropdownOption> Options { get; private set; } = [];

    public string SelectedOptionKey => Options.Count == 0 ? NotFound : Chosen;

    /// <summary>Sets the options, and selects the first one.</summary>
    /// <param name="options">For each option, its key and the key of its description.</param>
    public void Setup(IEnumerable<KeyValuePair<string, string>> options, Action? onOptionSelected)
    {
        Options = [.. options.Select(option => new DropdownOption(option.Key, option.Value) { Owner = this })];
        Chosen = Options.Count > 0 ? Options[0].Key : Chosen;
        _onOptionSelected = onOptionSelected;
    }

    [Handler]
    public void ToggleDisplayedOptions()
    {
        IsOpen = !IsOpen;
        if (IsOpen)
            Events.Select(SceneObject);
    }

    [Handler] public void HideTooltip() => IsOpen = false;

    void IOpened.Close() => HideTooltip();

    public void OnSelect()
    {
    }

    /// <summary>Closes the balloon when the player presses anything outside of it.</summary>
    public void OnDeselect()
    {
        var pressed = Events.Selected;
        if (!pressed.Exists() || !(pressed.Transform.IsChildOf(Transform) || pressed.Transform.IsChildOf(_balloon)))
            HideTooltip();
    }

    protected override void OnDisable() => HideTooltip();

    protected override void LateUpdate() => _raised?.Follow();

    partial void OnIsOpenChanged()
    {
        _raised ??= new RaisedPart(this, _balloon);
        if (IsOpen)
            _raised.Raise();
        else
            _raised.Lower();
    }

    [Handler]
    private void Choose(DropdownOption option)
    {
        // Takes the focus back from the tapped row, so that the next press elsewhere closes the balloon.
        Events.Select(SceneObject);
        if (option.IsSelected)
            return;

        Chosen = option.Key;
        _onOptionSelected?.Invoke();
    }
}
