using System.Globalization;
using Engine.Ui;

namespace Game.Screens.Startup;

/// <summary>A bar that fills while something loads.</summary>
public sealed partial class LoadingBarView : Behaviour
{
    [Field] private Slider _slider = null!;
    [Field] private Text _label = null!;

    public float GetPercentage() => _slider.Value;

    /// <summary>Sets the progress, from 0 to 1.</summary>
    public void SetPercentage(float value)
    {
        _slider.Value = value;
        _label.Value = string.Create(CultureInfo.InvariantCulture, $"{(int)(value * 100)}%");
    }

    protected override void Awake() => SetPercentage(0);
}
