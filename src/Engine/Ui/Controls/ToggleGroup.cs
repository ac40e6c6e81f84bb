namespace Engine.Ui;

/// <summary>Keeps at most one of its toggles on.</summary>
public sealed partial class ToggleGroup : UiBehaviour
{
    /// <summary>Whether a click on the active toggle turns it off.</summary>
    [Field] public bool AllowSwitchOff { get; set; }

    private readonly List<Toggle> _toggles = [];

    public Toggle? Active => _toggles.Find(static toggle => toggle.IsOn);

    internal void Add(Toggle toggle) => _toggles.Add(toggle);
    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    internal void SwitchOffOthers(Toggle toggle, bool tell)
    {
        for (var i = 0; i < _toggles.Count; i++)
        {
            if (ReferenceEquals(_toggles[i], toggle))
                continue;

            if (tell)
                _toggles[i].IsOn = false;
            else
                _toggles[i].SetQuietly(false);
        }
    }
}
