/*
 * Turns the usefulness of a dropped item for the local player into what its renderers show: size,
 * transparency, outline, darkening and glow. UpdateLocalSkillValue and DisableAllFeedBacks apply
 * this at once, except for the opacity, where they only set a target that UpdateOpacity approaches
 * in each UpdateLoop. SetupSkill calls ShowRarity after it has stored the look and attached the
 * rarity effect, since ShowRarity reads both. The _shown fields remember what was written last, so
 * that repeated calls with the same values do not touch the renderers.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <remarks>Useful items are large, float and glow. Others lie flat on the ground, small, grey and almost transparent.</remarks>
public partial class DroppableRenderer
{
    /// <summary>
    /// Change of the shown opacity per second, so a full fade takes a tenth of a second.
    /// </summary>
    private const float OpacityPerSecond = 10;
    private const float OpacityEpsilon = 0.000001f;
    private const float InvitingScale = 1.5f;
    private const float PlainScale = 0.9f;

    /// <summary>Vertical scale of items that are not useful, so that they do not attract players.</summary>
    private const float PlainHeightScale = 0.2f;

    /// <summary>Opacity of items that are not useful. Solid ones would look like loot.</summary>
    private const float PlainOpacity = 0.35f;

    private const float NoRoomBrightness = 0.65f;
    private const float FaintXRay = 0.6f;
    private const string XRayPass = "Always";

    private static readonly int Concealment = ShaderProperty.ToId("_Concealment");
    private static readonly int Darkening = ShaderProperty.ToId("_Darkening");
    private static readonly int XRayColor = ShaderProperty.ToId("_XRayColor");
    private static readonly int GrayScale = ShaderProperty.ToId("_EnableGrayScale");
    private static readonly int MixColor = ShaderProperty.ToId("_MixColor");
    private static readonly int OutlineColor = ShaderProperty.ToId("_OutlineColor");

    /// <summary>Mix colour that takes the saturation out of items that are not useful.</summary>
    private static readonly Color Dust = new(0.62f, 0.66f, 0.6f, 0.6f);

    /// <summary>
    /// Scratch block shared by the methods here. Each one first reads the renderer's own block into
    /// it; otherwise values of the previous renderer would carry over and properties set by other
    /// methods would be lost.
    /// </summary>
    private readonly MaterialPropertyBlock _mpb = new();
    /// <summary>
    /// Target from 0 to 1. The renderers get _currentOpacity, which follows it.
    /// </summary>
    private float _opacity = 1;
    private float _currentOpacity = 1;
    /// <summary>
    /// Last opacity that SetXRayOpacity wrote. No caller passes -1, so after a reset the next call
    /// writes in any case.
    /// </summary>
    private float _shownXRay = -1;
    private float _shownDarkening = 1;
    private (bool IsPlain, bool IsMarked) _shownWorth;

    /// <summary>True if the item's outline shows through obstacles. Consumables and med-kits have none.</summary>
    private bool HasXRay => _look.Category is not (SkillCategory.Consumable or SkillCategory.MedKit);

    public float GetOpacity() => _opacity;

    public void SetOpacity(float opacity) => _opacity = Math.Clamp(opacity, 0, 1);

    /// <summary>Adapts the look to how useful the item is for the player on this client.</summary>
    public void UpdateLocalSkillValue(
        bool dropVisible, bool feedbackVisible, bool floatAnimationEnabled, bool hasDoubleHealing, bool hasMaxConsumables, bool isCompletelyInvisible)
    {
        SetOpacity(isCompletelyInvisible ? 0 : 1);
        _floatAnimationEnabled = floatAnimationEnabled;
        SetSize(dropVisible);
        // Only med-kits and consumables can lack room here, so this method leaves other categories
        // at full brightness.
        var hasRoom = _look.Category switch
        {
            SkillCategory.MedKit => !hasDoubleHealing,
            SkillCategory.Consumable => !hasMaxConsumables,
            _ => true,
        };
        SetDarkening(hasRoom ? 1 : NoRoomBrightness);
        if (HasXRay)
            SetXRayOpacity(dropVisible ? 1 : FaintXRay);

        // A unique item glows even without feedbackVisible, but neither without room nor while
        // dropVisible is false.
        ShowEffects(hasRoom && dropVisible && (feedbackVisible || _look.Rarity == SkillRarity.Unique));
    }

    /// <summary>Shows an item for which the player's animal has no slot at all.</summary>
    public void DisableAllFeedBacks()
    {
        if (HasXRay)
            SetXRayOpacity(FaintXRay);

        // Lifts the target of 0 that UpdateLocalSkillValue may have set while the item was
        // invisible.
        SetOpacity(1);
        SetSize(isInviting: false);
        _floatAnimationEnabled = false;
        ShowEffects(false);
    }

    /// <summary>Sets whether the item shows through obstacles.</summary>
    public void SetXRay(bool enabled)
    {
        // Switches the shader pass itself, also for the rarity effect, whereas SetXRayOpacity only
        // sets a colour on the item's own renderers.
        foreach (var renderer in _droppableMeshRenderers.Concat(_rarityEffectRenderers))
        {
            foreach (var material in renderer.Materials)
                material.SetShaderPassEnabled(XRayPass, enabled);
        }
    }

    private void ShowRarity()
    {
        // The glow colour can differ from that of the previous use while the opacity is again 1.
        // SetXRayOpacity would then skip the write and keep the old colour.
        _shownXRay = -1;
        foreach (var renderer in _droppableMeshRenderers)
        {
            renderer.GetPropertyBlock(_mpb);
            if (_look.Texture.Exists())
                _mpb.SetTexture(ShaderProperty.MainTexture, _look.Texture);

            renderer.SetPropertyBlock(_mpb);
        }

        if (_look.Rarity != SkillRarity.None)
            SetXRayOpacity(1);

        if (_droppableParticleSystem.Exists())
            _droppableParticleSystem.Play(_look.GlowColor with { A = _look.RarityOpacity });

        // The rarity effect changes with each use, so the list is built anew. Inactive systems are
        // included because ShowEffects may switch them on later.
        _particlesOpacityStates.Clear();
        foreach (var particles in SceneObject.GetComponentsInChildren<ParticleSystem>(includeInactive: true))
            _particlesOpacityStates.Add(new ParticleOpacityState(particles));
    }

    private void SetSize(bool isInviting)
    {
        var parent = _skillModelParentObj.Transform;
        parent.LocalScale = isInviting ? new Vector3(InvitingScale) : new Vector3(PlainScale, PlainScale * PlainHeightScale, PlainScale);
        if (!isInviting)
            parent.LocalPosition = new Vector3(0, _look.NotAvailableY, 0);

        // The pair is (false, false) for inviting items, (true, false) for plain ones and (false,
        // true) for marked ones, never true twice. A marked item keeps the small, flat size but
        // turns opaque with a white outline. A change of IsMeant, CanHold or the deny sign becomes
        // visible here only at the next call.
        var isMarked = !isInviting && (DenyRenderer.IsShown || (IsMeant && CanHold));
        var worth = (!isInviting && !isMarked, isMarked);
        if (_shownWorth != worth)
            Fade(worth);
    }

    /// <summary>
    /// Fades items that are not useful. Late in a match many lie on the ground, and useful or currently selected ones have to stand out.
    /// </summary>
    private void Fade((bool IsPlain, bool IsMarked) worth)
    {
        _shownWorth = worth;
        foreach (var renderer in _droppableMeshRenderers)
        {
            if (renderer is MeshRenderer)
                renderer.Shadows = worth.IsPlain ? ShadowCasting.Off : ShadowCasting.On;

            renderer.GetPropertyBlock(_mpb);
            _mpb.SetFloat(ShaderProperty.Opacity, worth.IsPlain ? PlainOpacity : 1);
            // The neutral values have to be written too, because the block still holds those of an
            // earlier plain or marked state.
            _mpb.SetFloat(GrayScale, worth.IsPlain ? 0.7f : 0);
            _mpb.SetColor(MixColor, worth.IsPlain ? Dust : default);
            _mpb.SetColor(OutlineColor, worth.IsMarked ? Color.White : default);
            renderer.SetPropertyBlock(_mpb);
        }
    }

    private void ShowEffects(bool visible)
    {
        if (_look.RarityEffect.Exists() && _look.RarityEffect.ActiveSelf != visible)
            _look.RarityEffect.SetActive(visible);

        if (_droppableParticleSystem.Exists() && _droppableParticleSystem.SceneObject.ActiveSelf != visible)
            _droppableParticleSystem.SceneObject.SetActive(visible);
    }

    private void SetXRayOpacity(float opacity)
    {
        // Comparing exactly is enough, because callers pass only 1 or FaintXRay. Below 1 the
        // outline takes the colour of Dust instead of the glow, with the opacity as its alpha.
        if (_shownXRay == opacity)
            return;

        _shownXRay = opacity;
        foreach (var renderer in _droppableMeshRenderers)
        {
            renderer.GetPropertyBlock(_mpb);
            _mpb.SetColor(XRayColor, (opacity < 1 ? Dust : _look.GlowColor) with { A = opacity });
            renderer.SetPropertyBlock(_mpb);
        }
    }

    private void SetDarkening(float darkening)
    {
        if (_shownDarkening == darkening)
            return;

        _shownDarkening = darkening;
        foreach (var renderer in _droppableMeshRenderers)
        {
            foreach (var material in renderer.Materials)
                material.SetFloat(Darkening, darkening);
        }
    }

    /// <summary>
    /// Moves the shown opacity towards its target by at most one step. With frames of 0.02 seconds
    /// a step is 0.2, so a fade from 1 to 0 takes five frames. The clamp makes the last step end at
    /// the target, after which the first check returns early. SetupSkill forces a pass because a
    /// newly attached rarity effect needs the value even if nothing is fading.
    /// </summary>
    private void UpdateOpacity(bool isForced)
    {
        if (!isForced && MathF.Abs(_currentOpacity - _opacity) <= OpacityEpsilon)
            return;

        var step = OpacityPerSecond * Runtime.Current.Time.Delta;
        _currentOpacity += Math.Clamp(_opacity - _currentOpacity, -step, step);
        foreach (var renderer in _droppableMeshRenderers)
            Fade(renderer, canHide: true);

        foreach (var renderer in _rarityEffectRenderers)
            Fade(renderer, canHide: false);

        // Runs backwards so that RemoveAt does not shift entries that are still to be visited.
        for (var i = _particlesOpacityStates.Count - 1; i >= 0; i--)
        {
            if (_particlesOpacityStates[i].Particle.Exists())
                _particlesOpacityStates[i].UpdateOpacity(_currentOpacity);
            else
                _particlesOpacityStates.RemoveAt(i);
        }
    }

    private void Fade(Renderer renderer, bool canHide)
    {
        // Item renderers are switched off once they are fully transparent. Those of the rarity
        // effect keep their Enabled state and only receive the new value.
        if (canHide)
            renderer.Enabled = _currentOpacity > OpacityEpsilon;

        renderer.GetPropertyBlock(_mpb);
        _mpb.SetFloat(Concealment, _currentOpacity);
        renderer.SetPropertyBlock(_mpb);
    }
}
