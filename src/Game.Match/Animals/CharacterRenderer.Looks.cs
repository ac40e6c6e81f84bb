using Engine.Rendering;

namespace Game.Match.Animals;

/// <remarks>
/// Two things make the animal see-through, and stay apart: how well others may see it, and what a skill does to it.
/// </remarks>
public partial class CharacterRenderer
{
    private CharacterLook _look = null!;
    private float _previousOpacity = 1;
    private bool _isVisibilityForced;

    /// <summary>How well others may see the animal.</summary>
    public float Opacity => _look.Concealment;

    /// <summary>Shows the animal as well as others may see it; at 0 nothing of it is drawn.</summary>
    public virtual void SetOpacity(float opacity)
    {
        if (!IsDead)
            _look.SetConcealment(opacity);
    }

    /// <summary>Lets the next <see cref="SetOpacity"/> act although nothing changed.</summary>
    public void ForceUpdateOpacity() => _look.IsStale = true;

    /// <summary>Makes the animal see-through for a skill's sake.</summary>
    public void ApplyOpacity(float opacity)
    {
        _previousOpacity = opacity;
        _look.SetOpacity(_isVisibilityForced ? 1 : opacity);
    }

    /// <summary>Shows an animal that a skill hides, or hides it again.</summary>
    public virtual void OnForceVisibility(bool force, float toOpacity)
    {
        _isVisibilityForced = force;
        _look.SetOpacity(force ? toOpacity : _previousOpacity);
    }

    /// <summary>Lets the animal's shape shine through what stands before it.</summary>
    public void SetXRay(bool enabled, Color? color = null, bool? enableInBush = null) => _look.SetXRay(enabled, color, enableInBush);

    /// <summary>Holds the shape visible until all that asked for it let go.</summary>
    public void AddForceXRay(string origin, Color? color = null, bool? enableInBush = null) => _look.AddForceXRay(origin, color, enableInBush);

    public void RemoveForceXRay(string origin, Color? color = null, bool? enableInBush = null) => _look.RemoveForceXRay(origin, color, enableInBush);

    /// <summary>Covers the animal with a colour, as far as that is opaque.</summary>
    public void SetSilhouetteColor(Color color) => _look.TintBody(color);

    public void RemoveSilhouetteColor() => _look.TintBody(default);

    public void SetWeaponSilhouetteColor(Color color) => _look.TintWeapons(color);

    public void RemoveWeaponSilhouetteColor() => _look.TintWeapons(default);

    /// <summary>Lets a colour come over the animal and stay there.</summary>
    public void PlaySilhouetteTint(Color color, float duration, float intensity, AnimationCurve intensityCurve) =>
        _look.PlayTint(color, duration, intensity, intensityCurve);

    /// <summary>The animal lights up for a moment.</summary>
    public void PlayDamageTintAnimation(int damage)
    {
        if (damage >= 1)
            _look.Flash();
    }

    public void SetEnabledColor() => SetMaterialColor(CharacterLook.Enabled);

    public void SetDisabledColor() => SetMaterialColor(CharacterLook.Disabled);

    public virtual void SetMaterialColor(Color color) => _look.TintAll(color);

    public void SetGrayScale(bool enable) => _look.SetGrayScale(enable);

    /// <summary>Fades what only serves the game, such as the shape behind walls.</summary>
    public void SetRenderingFeaturesVisibility(float strength) => _look.FadeGameplayEffects(1 - strength);
}
