using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>A player or an item on the map.</summary>
public sealed partial class MinimapIcon : UiBehaviour
{
    [Part] public Image Image { get; private set; } = null!;
    [Part] public Panel Frame { get; private set; } = null!;
    [Part] private Slider _health = null!;

    /// <param name="percent">From 0 to 1.</param>
    public void UpdateHealth(float percent)
    {
        _health.SceneObject.SetActive(true);
        _health.Value = percent;
    }

    public void DisableHealth() => _health.SceneObject.SetActive(false);
}
