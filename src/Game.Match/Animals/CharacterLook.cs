using Engine.Rendering;

namespace Game.Match.Animals;

/// <summary>Opacity, tint and outline of an animal and its weapons.</summary>
/// <remarks>Two separate values determine the opacity: how visible the animal is to others, and the effect of a skill.</remarks>
public sealed class CharacterLook
{
    private static readonly Color Enabled = new(40 / 255f, 82 / 255f, 96 / 255f, 0);
    private static readonly Color Disabled = Enabled with { A = 0.9f };

    private const float Tolerance = 1e-6f;
    private const float FlashOpacity = 0.8f;
    private const float FlashRise = 0.03f;
    private const float FlashFall = 0.27f;

    private static readonly Color UsualXRay = new(0.62f, 0.86f, 1, 0.5f);

    /// <summary>Share of the animal's own colours in its outline behind obstacles, unless a skill sets a colour.</summary>
    private const float OwnColorShare = 0.72f;

    /// <summary>Value of the shader's "_ReceiveXRay" that shows the outline through bushes as well.</summary>
    private const float XRayThroughBushes = 8;

    private static readonly int ConcealmentId = ShaderProperty.ToId("_Concealment");
    private static readonly int MixColor = ShaderProperty.ToId("_MixColor");
    private static readonly int XRayColor = ShaderProperty.ToId("_XRayColor");
    private static readonly int XRayOwn = ShaderProperty.ToId("_XRayOwn");
    private static readonly int ReceiveXRay = ShaderProperty.ToId("_ReceiveXRay");
    private static readonly int EnableGrayScale = ShaderProperty.ToId("_EnableGrayScale");
    private static readonly int FadeEffects = ShaderProperty.ToId("_FadeGameplayEffects");

    private readonly SceneObject _root;
    private readonly SceneObject _model;
    private readonly MaterialPropertyBlock _values = new();
    private readonly OrderedDictionary<string, Color?> _xRayOrigins = [];
    private readonly HeldNames _heldHidden;
    private Color _weaponColor;
    private bool? _xRayInBush;
    private bool _isXRayOn;
    private bool _isVisibilityForced;
    private bool _isStale;
    private float _opacity = 1;
    private float _shownOpacity = 1;
    private Tween _tint;
    private Tween _flash;

    internal CharacterLook(SceneObject root, SceneObject model, HeldNames heldHidden)
    {
        (_root, _model, _heldHidden) = (root, model, heldHidden);
        Body = [.. root.GetComponentsInChildren<Renderer>(includeInactive: true)];
    }

    /// <summary>Renderers that the animal had when it was created, without released ones.</summary>
    public List<Renderer> Body { get; }

    public List<Renderer> Weapons { get; } = [];

    /// <summary>How visible the animal is to others, from 0 to 1.</summary>
    public float Concealment { get; private set; } = 1;

    /// <summary>Excludes an object from changes of the animal's visibility, so that it stays visible without the animal.</summary>
    public void Release(SceneObject thing) => Body.RemoveAll(renderer => renderer.Transform.IsChildOf(thing.Transform));

    /// <summary>Makes the next <see cref="SetConcealment"/> apply its value even if it is unchanged.</summary>
    public void ForceUpdateOpacity() => _isStale = true;

    /// <summary>Sets how visible the animal is to others. At 0 it is not drawn.</summary>
    public void SetConcealment(float opacity)
    {
        if (!_isStale && AreSame(opacity, Concealment))
            return;

        (Concealment, _isStale) = (opacity, false);
        foreach (var renderer in Body)
            renderer.Enabled = opacity > Tolerance;

        foreach (var weapon in Weapons)
            weapon.Enabled = opacity > Tolerance && !_heldHidden.Holds(weapon.Name);

        Apply(Body, ConcealmentId, opacity);
        Apply(Weapons, ConcealmentId, opacity);
    }

    /// <summary>Sets the opacity that a skill gives the animal.</summary>
    public void ApplyOpacity(float opacity)
    {
        _opacity = opacity;
        ShowOpacity(_isVisibilityForced ? 1 : opacity);
    }

    /// <summary>Shows an animal that is hidden by a skill, or hides it again.</summary>
    public void OnForceVisibility(bool force, float toOpacity)
    {
        _isVisibilityForced = force;
        ShowOpacity(force ? toOpacity : _opacity);
    }

    public void HideBody()
    {
        foreach (var renderer in Body)
            renderer.Enabled = false;
    }

    public void AddWeapon(SceneObject weapon, Texture? metal)
    {
        foreach (var renderer in weapon.GetComponentsInChildren<Renderer>(includeInactive: true))
        {
            Weapons.Add(renderer);
            renderer.GetPropertyBlock(_values);
            if (metal.Exists() && renderer is MeshRenderer)
                _values.SetTexture(ShaderProperty.MainTexture, metal);
            if (_shownOpacity < 1)
                _values.SetFloat(ShaderProperty.Opacity, _shownOpacity);
            if (_weaponColor.A > 0)
                _values.SetColor(MixColor, _weaponColor);

            renderer.SetPropertyBlock(_values);
        }

        _isStale = true;
        SetXRay(_isXRayOn);
    }

    public void RemoveWeapon(SceneObject weapon) => Weapons.RemoveAll(renderer => !renderer.Exists() || renderer.Transform.IsChildOf(weapon.Transform));

    /// <summary>Shows the animal's outline through obstacles, or hides it.</summary>
    public void SetXRay(bool enabled, bool? enableInBush = null)
    {
        if (!enabled && _xRayOrigins.Count > 0)
            return;

        (_isXRayOn, _xRayInBush) = (enabled, enableInBush ?? _xRayInBush);
        var shown = enabled ? UsualXRay : default;
        foreach (var color in _xRayOrigins.Values)
            shown = color ?? shown;

        ApplyXRay(Body, shown);
        ApplyXRay(Weapons, shown);
    }

    /// <summary>Shows the outline until all origins have removed their request. Each origin can set its own colour.</summary>
    public void AddForceXRay(string origin, Color? color = null, bool? enableInBush = null)
    {
        if (_xRayOrigins.TryAdd(origin, color))
            SetXRay(true, enableInBush);
    }

    public void RemoveForceXRay(string origin, bool? enableInBush = null)
    {
        if (_xRayOrigins.Remove(origin))
            SetXRay(_isXRayOn, enableInBush);
    }

    /// <summary>Tints the animal. The colour's alpha is the strength.</summary>
    public void SetSilhouetteColor(Color color)
    {
        if (_model.GetComponentInChildren<Renderer>() is { } skin)
            Tint(skin, color);
    }

    public void SetWeaponSilhouetteColor(Color color)
    {
        _weaponColor = color;
        foreach (var weapon in Weapons)
            Tint(weapon, color);
    }

    public void SetEnabledColor() => SetMaterialColor(Enabled);

    public void SetDisabledColor() => SetMaterialColor(Disabled);

    public void SetMaterialColor(Color color)
    {
        foreach (var renderer in _root.GetComponentsInChildren<Renderer>(includeInactive: true))
            Tint(renderer, color);
    }

    /// <summary>Fades a tint in, which then stays.</summary>
    public void PlaySilhouetteTint(Color color, float duration, float intensity, AnimationCurve curve)
    {
        _tint.Kill();
        SetSilhouetteColor(color with { A = 0 });
        _tint = Tween.Value(0, intensity, duration, share => SetSilhouetteColor(color with { A = share }))
            .Ease(curve)
            .For(_model)
            .Keep()
            .OnKill(() => SetSilhouetteColor(color with { A = 0 }));
    }

    /// <summary>Flashes the animal on a hit. Further hits restart the same flash.</summary>
    public void PlayDamageTintAnimation(int damage)
    {
        if (damage < 1)
            return;

        if (_flash.IsAlive)
        {
            _flash.Restart();
            return;
        }

        _flash = Tween.Sequence()
            .Append(Tween.Value(0, FlashOpacity, FlashRise, Lighten).Ease(Ease.OutSine))
            .Append(Tween.Value(FlashOpacity, 0, FlashFall, Lighten).Ease(Ease.InSine))
            .For(_model)
            .Keep();
    }

    public void SetGrayScale(bool enabled)
    {
        foreach (var renderer in Body)
            renderer.Enabled = Concealment > Tolerance;

        Apply(Body, EnableGrayScale, enabled ? 1 : 0);
    }

    /// <summary>Fades effects that only matter for the game, such as the outline behind obstacles.</summary>
    public void SetRenderingFeaturesVisibility(float strength) => Apply(Body, FadeEffects, 1 - strength);

    private void ShowOpacity(float opacity)
    {
        _shownOpacity = opacity;
        Apply(Body, ShaderProperty.Opacity, opacity);
        Apply(Weapons, ShaderProperty.Opacity, opacity);
    }

    private void Lighten(float opacity)
    {
        foreach (var renderer in Body)
            Tint(renderer, new Color(1, 1, 1, opacity));

        foreach (var weapon in Weapons)
            Tint(weapon, new Color(1, 1, 1, opacity));
    }

    private void Apply(List<Renderer> renderers, int property, float value)
    {
        foreach (var renderer in renderers)
        {
            if (!renderer.Exists())
                continue;

            renderer.GetPropertyBlock(_values);
            _values.SetFloat(property, value);
            renderer.SetPropertyBlock(_values);
        }
    }

    private void ApplyXRay(List<Renderer> renderers, Color color)
    {
        foreach (var renderer in renderers)
        {
            if (!renderer.Exists())
                continue;

            renderer.GetPropertyBlock(_values);
            _values.SetColor(XRayColor, color);
            _values.SetFloat(XRayOwn, color == UsualXRay ? OwnColorShare : 0);
            if (_xRayInBush is { } inBush)
                _values.SetFloat(ReceiveXRay, inBush ? XRayThroughBushes : 0);

            renderer.SetPropertyBlock(_values);
        }
    }

    private void Tint(Renderer renderer, Color color)
    {
        if (!renderer.Exists())
            return;

        renderer.GetPropertyBlock(_values);
        _values.SetColor(MixColor, color);
        renderer.SetPropertyBlock(_values);
    }

    private static bool AreSame(float a, float b) => MathF.Abs(a - b) < MathF.Max(Tolerance * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
}
