using Engine.Rendering;
using Game.Platform.Preferences;

namespace Game.Match.Effects;

/// <summary>Hides parts of an effect at lower graphics quality.</summary>
public sealed partial class VFXQuality : Component
{
    [Dependency] private partial QualityManager Quality { get; }

    /// <summary>Visible parts at each quality level, from the lowest to the highest.</summary>
    [Field] private List<QualityConfig> _qualities = [];

    public void ApplyQuality(int index)
    {
        // The first entry is the effect itself, which must never be disabled.
        foreach (var (place, config) in (_qualities.ElementAtOrDefault(index)?.Objects ?? []).Index())
        {
            if (place > 0 || config.Enable)
                config.Go.SetActive(config.Enable);
        }
    }

    protected override void Awake() => ApplyQuality(Quality.Level);

    public sealed partial class QualityConfig
    {
        [Field] public List<ObjectConfig> Objects { get; private set; } = [];
    }

    public sealed partial class ObjectConfig
    {
        [Field] public SceneObject Go { get; private set; } = null!;
        [Field] public bool Enable { get; private set; }
    }
}

/// <summary>Hides renderers at one particular quality level.</summary>
public sealed partial class DeactivateRenderersOnQualitySetting : Component
{
    [Dependency] private partial QualityManager Quality { get; }

    [Field] private List<Renderer> _renderers = [];
    [Field] private QualityLevel _targetQualityLevel;

    protected override void OnEnable()
    {
        Quality.OnQualityChanged += Refresh;
        Refresh();
    }

    protected override void OnDisable() => Quality.OnQualityChanged -= Refresh;

    private void Refresh()
    {
        foreach (var renderer in _renderers)
        {
            if (renderer.Exists())
                renderer.Enabled = Quality.CurrentQuality.Level != _targetQualityLevel;
        }
    }
}
