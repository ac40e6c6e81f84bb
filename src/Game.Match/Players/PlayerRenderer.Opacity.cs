/*
 * Fades Opacity towards _desiredOpacity and hands the result to the label, the animal, its
 * particles, the walker and the effects. The two force-hide flags only replace the value on its
 * way out, one for the animal and one for the label, so Opacity keeps its course and is there
 * again when a flag falls. SetOpacity without force only stores the target and leaves the fading
 * to later calls of UpdateOpacity, while a forced change, a flag or a reset calls it at once.
 */
namespace Game.Match.Players;

/// <remarks>How well the player is seen: he fades to what he is meant to be, and some things hide him altogether.</remarks>
public sealed partial class PlayerRenderer
{
    private const float OpacityPerSecond = 10;
    private const float Smallest = 1e-6f;

    private float _desiredOpacity = 1;
    /// <summary>
    /// A plain flag, not a count: the last call of ForceHidePlayerRenderer decides, however many
    /// came before.
    /// </summary>
    private bool _forceHidePlayerRenderer;
    private bool _forceHideHudRenderer;

    public float Opacity { get; private set; } = 1;

    /// <param name="force">Does not fade.</param>
    public void SetOpacity(float opacity, bool force)
    {
        _desiredOpacity = Math.Clamp(opacity, 0, 1);
        if (!force)
            return;

        Opacity = _desiredOpacity;
        UpdateOpacity(force: true);
    }

    /// <summary>Hides the animal, as under water.</summary>
    public void ForceHidePlayerRenderer(bool force)
    {
        _forceHidePlayerRenderer = force;
        RefreshOpacity();
    }

    /// <summary>Hides what is written above the player.</summary>
    public void ForceHideHudRenderer(bool force)
    {
        _forceHideHudRenderer = force;
        RefreshOpacity();
    }

    public void OnForceVisibility(bool force)
    {
        if (Character.Exists())
            Character.Look.OnForceVisibility(force, toOpacity: 1);
    }

    public void SetXRay(bool status)
    {
        if (Character.Exists())
            Character.Look.SetXRay(status);
    }

    /// <summary>Takes the player away for now; he goes on being where he is.</summary>
    public void HideRenderer() => SceneObject.SetActive(false);

    public void ShowRenderer()
    {
        // The object must be active first, as ShowUI reads ActiveInHierarchy when it decides about
        // the label.
        SceneObject.SetActive(true);
        SetPlayerUIVisible(true);
    }

    private void RefreshOpacity()
    {
        if (Character.Exists())
            Character.Look.ForceUpdateOpacity();

        UpdateOpacity(force: true);
    }

    private void ResetOpacity()
    {
        (_desiredOpacity, Opacity) = (1, 1);
        (_forceHidePlayerRenderer, _forceHideHudRenderer) = (false, false);
        UpdateOpacity(force: true);
    }

    private void UpdateOpacity(bool force)
    {
        var shown = _forceHidePlayerRenderer ? 0 : Opacity;
        if (force || MathF.Abs(Opacity - _desiredOpacity) > Smallest)
        {
            var step = OpacityPerSecond * Runtime.Current.Time.Delta;
            // From 1 to a target of 0.3 at a Delta of 0.025, Opacity goes to 0.75, 0.5 and 0.3:
            // the clamp cuts the last step, so it cannot overshoot.
            Opacity += Math.Clamp(_desiredOpacity - Opacity, -step, step);
            // Opacity has just moved, so the value taken above is out of date.
            shown = _forceHidePlayerRenderer ? 0 : Opacity;
            SetUIOpacity(_forceHideHudRenderer ? 0 : Opacity);
            if (Character.Exists())
            {
                foreach (var effect in Character.ParticlesThatShouldHideInGrass)
                    _effects.Fade(effect, shown);
            }
        }

        if (Character.Exists())
            Character.SetOpacity(shown);

        if (_walker.Exists())
            _walker.Enabled = shown > 0;

        _effects.UpdateOpacity(shown);
    }
}
