/*
 * Draws the rolling bomb, plays its sounds, and replaces it with an explosion effect.
 * Initialization waits for the start of the BombProjectileController on the same object, whose
 * properties supply the look and the sounds. That controller then reports the end through the
 * IProjectile methods, either from the client's own simulation or from a message of the server.
 * All of them lead to Explode, which shows only the first report.
 */
using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows a rolling bomb on clients, and its explosion as soon as the client or the server detects it.</summary>
[Shows<BombProjectileController>(FadingSeconds = 2.5f)]
[Reusable]
public sealed partial class BombProjectileRendererController : BaseRendererController<ProjectileRenderer>, IProjectile, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private const string Template = "BombProjectile";

    /// <summary>Speed in world units per tick below which the sound of rolling ends.</summary>
    private const float SlowestRoll = 0.095f;

    private BombProjectileController _bomb = null!;
    private Vector3 _lastPlace;
    private bool _isRolling;
    private bool _exploded;

    public override void DestroyRenderer()
    {
        StopRolling();
        Core.SceneObjectFactory.Destroy(Template, Renderer);
        Renderer = null;
    }

    public void OnClientHitTarget() => Explode(Transform.Position);

    public void OnServerHitTarget(Vector3 position, uint hitNetId) => Explode(position);

    public void OnServerMissedTarget() => Explode(Transform.Position);

    public void FixedUpdateLoop()
    {
        var place = Transform.Position;
        // The first ticks are left out because _lastPlace must first hold a place on the bomb's
        // way. The bomb slows down steadily, so falling below the limit once is enough to end the
        // sound.
        if (_isRolling && GameCore.Tick > _bomb.BombProjectileProperties.SpawnTick + 1 && Vector3.Distance(place, _lastPlace) < SlowestRoll)
        {
            Play(SoundType.SkillBombRollStop);
            StopRolling();
        }

        _lastPlace = place;
    }

    protected override void AwakeCallback()
    {
        _bomb = GetComponent<BombProjectileController>()!;
        // The properties are read in OnInitialized, so it must not run before the bomb has started
        // with them.
        _bomb.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<ProjectileRenderer>(Template);
        var bomb = _bomb.BombProjectileProperties;
        var tier = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bomb).GetTierFromDamage(bomb.Damage);
        // A unique bomb has its own look whatever its damage is. For others a negative tier
        // becomes 0, the lowest look.
        Renderer.Setup(bomb.Origin, bomb.Dir, bomb.Rarity == SkillRarity.Unique ? ProjectileRenderer.Unique : Math.Max(tier, 0), bomb.VisualEffectWeapons);
        Renderer.Dress(bomb.PlayerNetId, SkillCategory.Bomb, bomb.Rarity);
        if (bomb.EarlyRenderer)
            Renderer.Appear();

        _isRolling = true;
        Play(SoundType.SkillTimer);
        Play(SoundType.SkillBombRollLoopPlay);
    }

    private void Play(SoundType type) => AttackSound.Play(_bomb.BombProjectileProperties.PlayerNetId, SkillCategory.Bomb, type, SceneObject);

    private void StopRolling()
    {
        // Both the slowing down and the explosion or removal get here, and the flag makes sure
        // that the loop is stopped only once.
        if (_isRolling)
            Play(SoundType.SkillBombRollLoopStop);

        _isRolling = false;
    }

    private void Explode(Vector3 place)
    {
        // The client often detects the end before the server's message arrives, and the second
        // report must not show another explosion.
        if (_exploded || !Renderer.Exists())
            return;

        _exploded = true;
        StopRolling();
        Renderer.Hide();
        var bomb = _bomb.BombProjectileProperties;
        Core.SceneObjectFactory.Instantiate<TimeBombParticle>(Transform).Explode(place, bomb.Damage, bomb.BombRadius, bomb.PlayerNetId, bomb.Rarity == SkillRarity.Unique, bomb.VisualEffectWeapons);
    }
}
