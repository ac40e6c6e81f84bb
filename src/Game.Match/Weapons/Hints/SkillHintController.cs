using System.Numerics;
using Engine.Physics;
using Game.Match.Cameras;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows its player where the aimed skill will hit. Other players do not see it.</summary>
[Shows<PlayerController>]
public sealed partial class SkillHintController : GameBehaviour, IHintWeapon
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>Range in world units above which the camera zooms out.</summary>
    private const float WidestUsualRange = 20;

    private readonly Shown _aimed = new();
    private readonly Shown _used = new();

    /// <summary>Whether the hint of the skill in use stays at its place.</summary>
    private bool _isFrozen;

    private bool IsDead => GetComponent<HealthController>() is { } health && health.IsDead();

    private bool NeedsWidePicture => _aimed.Skill.Range + _aimed.Skill.Radius > WidestUsualRange;

    public void ShowHint(SkillProfile profile, SkillHintProperties properties)
    {
        // A skill without a hint leaves the previous one visible.
        if (IsDead || SkillHintFactory.CreateHint(profile, properties.SkillUsageStyle) is not { } hint)
            return;

        if (profile.Category == SkillCategory.Special && profile.SkillData.TryGet(NetworkDataType.CriticalRangePercentage, out float ofSpecial))
            properties.CriticalRangePercentage = ofSpecial;
        else if (profile.Category.IsWeaponSkill() && GetComponent<ICriticalRange>() is { } ofWeapons)
            properties.CriticalRangePercentage = ofWeapons.CriticalRangePercentage;

        properties.RestsInWater = profile.RestsInWater(SceneObject);
        (_aimed.Hint, _aimed.Skill) = (hint, new AimedSkill(profile, properties));
        var camera = GameplayCameraController.Main;
        if (NeedsWidePicture && camera.Exists())
            camera.SetZoomForRange(_aimed.Skill.Range + _aimed.Skill.Radius, ignoreLock: false);
    }

    /// <summary>Keeps the hint of a skill visible while the skill is in use.</summary>
    /// <param name="abilityGraphId">The id of the skill's ability graph.</param>
    /// <param name="freezeHintPosition">Whether the hint stays at its place, without following the player, until it is hidden by force.</param>
    /// <param name="showFullHint">Whether to show the path to the target, too.</param>
    public void ShowUsedAbilitySystemHint(int abilityGraphId, bool freezeHintPosition, bool showFullHint)
    {
        if (_aimed.Skill.Profile?.AbilityGraphId != abilityGraphId)
            return;

        (_used.Hint, _used.Skill, _used.Origin, _isFrozen) = (SkillHintFactory.CreateHint(_aimed.Skill.Profile, _aimed.Skill.Aim.SkillUsageStyle), _aimed.Skill, Transform.Position, freezeHintPosition);
        Renderer(_used).ShowsTargetOnly = !showFullHint;
    }

    public void HideAllHints() => HideAllHints(forceHide: false);

    /// <param name="forceHide">Whether to hide also those hints that stay at their place.</param>
    public void HideAllHints(bool forceHide)
    {
        var camera = GameplayCameraController.Main;
        if (_aimed.Hint != null && NeedsWidePicture && camera.Exists())
            camera.ResetZoom(ignoreLock: true);

        _aimed.Hide();
        if (forceHide || !_isFrozen)
            _used.Hide();
    }

    /// <summary>Draws the hints again in each frame, because obstacles change and the player moves while the finger rests.</summary>
    protected override void LateUpdate()
    {
        if ((_aimed.Hint ?? _used.Hint) != null && IsDead)
            HideAllHints(forceHide: true);

        _aimed.Origin = SceneObject.FindDrawnPlace().Position;
        if (!_isFrozen)
            _used.Origin = _aimed.Origin;

        Draw(_aimed);
        Draw(_used);
    }

    protected override void OnDestroy()
    {
        foreach (var shown in (Shown[])[_aimed, _used])
        {
            if (shown.Renderer.Exists())
                shown.Renderer.SceneObject.Destroy();
        }

        base.OnDestroy();
    }

    private void Draw(Shown shown)
    {
        if (shown.Hint is { } hint)
            Renderer(shown).Show(hint, shown.Skill, shown.Origin, Transform.Forward, GetComponent<CapsuleCollider>() is { } body ? body.Radius : 0);
    }

    private SkillHintRenderer Renderer(Shown shown) => shown.Renderer.Exists() ? shown.Renderer : shown.Renderer = Core.SceneObjectFactory.Instantiate<SkillHintRenderer>();

    /// <summary>A hint with the shapes that it uses.</summary>
    private sealed class Shown
    {
        public SkillHintRenderer? Renderer { get; set; }
        public SkillHint? Hint { get; set; }
        public AimedSkill Skill { get; set; }
        public Vector3 Origin { get; set; }

        public void Hide()
        {
            Hint = null;
            if (Renderer.Exists())
                Renderer.HideAllHints();
        }
    }
}
