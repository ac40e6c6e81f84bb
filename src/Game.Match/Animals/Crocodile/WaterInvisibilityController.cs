/*
 * Decides on the server when the crocodile is invisible, and shows each change. Entering water
 * calls GoInvisible; leaving it or falling cancels the state. Specials, hits, revealing heals and
 * a revival go through Interrupt, which cancels it and, in water, schedules a new start.
 * OnIsInvisibleChanging starts or stops the passive effect and delays the hiding by the animation
 * time, while FixedUpdateLoop measures the same time in ticks on the server.
 */
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Makes the crocodile invisible while it is in water and does nothing but swim.</summary>
public sealed partial class WaterInvisibilityController : GameNetworkBehaviour, ISpecialServer, IHit, IGameFixedUpdateObserver, IBiomeObserver, IHealth
{
    private const string Passive = "Invisibility";
    private const float SecondsAfterHit = 0.05f;
    private const float SecondsAfterSpecial = 0.5f;

    /// <summary>Visibility settings while invisible.</summary>
    [Field] private VisibilityConfig _visibilityConfig = null!;

    /// <summary>Seconds until the crocodile has disappeared.</summary>
    [Field] private float _animationCooldownInSeconds = 1;

    private VisibilityController _visibility = null!;
    private BiomeController? _biome;
    private Tween _disappearing;
    private Routine _check;
    /// <summary>
    /// Server tick at which the current invisibility began; FixedUpdateLoop counts the animation
    /// time from here.
    /// </summary>
    private int _startedTick;

    [Sync] public partial bool IsInvisible { get; private set; }

    private bool IsInWater => _biome.Exists() && _biome.CurrentBiome.IsWater();

    public void FixedUpdateLoop()
    {
        if (IsServer && IsInvisible && Tick - _startedTick >= ToTicksFromSeconds(_animationCooldownInSeconds))
            Hide(true);
    }

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        if (!IsServer)
            return;

        if (!oldBiome.IsWater() && newBiome.IsWater())
            GoInvisible();
        else
            CancelInvisibility();
    }

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill) => Interrupt(SecondsAfterSpecial);

    public void OnReceiveHit(HitData hit) => Interrupt(SecondsAfterHit);

    void IHealth.OnHealed(ChangeHealthOrigin origin)
    {
        // Heals of other origins leave the invisibility and a scheduled return as they are.
        if (!origin.RevealsCrocodile())
            return;

        // A return scheduled by a hit could come after only 0.05 seconds and cut the longer wait
        // short, so it is stopped first.
        _check.Stop();
        Interrupt(_animationCooldownInSeconds);
    }

    /// <summary>
    /// Nothing is scheduled here, because a dead crocodile stays visible until OnRevive.
    /// </summary>
    void IHealth.OnFall() => CancelInvisibility();

    /// <summary>A player who is revived in the water becomes invisible again without leaving it.</summary>
    void IHealth.OnRevive() => Interrupt(_animationCooldownInSeconds);

    protected override void AwakeCallback()
    {
        _visibility = GetComponent<VisibilityController>()!;
        _biome = GetComponent<BiomeController>();
    }

    /// <summary>
    /// Applies the current state at once, without the passive effect or its delay, for a client
    /// that starts when the crocodile is already invisible.
    /// </summary>
    protected override void StartClientCallback() => Hide(IsInvisible);

    private void OnIsInvisibleChanging(bool isInvisible)
    {
        // An unchanged value must not restart the effect and its delay.
        if (isInvisible == IsInvisible)
            return;

        IsInvisible = isInvisible;
        // Without this, a crocodile revealed 0.4 seconds into a delay of 1 second would be hidden
        // again 0.6 seconds later.
        _disappearing.Kill();
        if (isInvisible)
        {
            var radius = _visibility.GetRawVisibilityRadius(VisibilityType.InvisibilitySpecial);
            SceneObject.StartPassive(new SpecialProperties(Passive, Duration: _animationCooldownInSeconds, Radius: radius));
            _disappearing = Tween.After(_animationCooldownInSeconds, () => Hide(true)).For(this);
        }
        else
        {
            Hide(false);
            SceneObject.StopPassive(new SpecialProperties(Passive, Duration: _animationCooldownInSeconds));
        }
    }

    private void GoInvisible()
    {
        // An invisible crocodile keeps its first start tick. The health check also stops a
        // HideAgain that was scheduled before the crocodile died.
        if (IsInvisible || (GetComponent<HealthController>() is { } health && health.IsDead()))
            return;

        _startedTick = Tick;
        IsInvisible = true;
    }

    private void CancelInvisibility()
    {
        if (!IsServer || !IsInvisible)
            return;

        IsInvisible = false;
        Hide(false);
    }

    private void Interrupt(float seconds)
    {
        if (!IsServer)
            return;

        CancelInvisibility();

        // On dry ground, nothing is scheduled: entering the water starts the invisibility.
        if (IsInWater)
            _check = StartRoutine(HideAgain(seconds));
    }

    private IEnumerator<Wait> HideAgain(float seconds)
    {
        yield return Wait.Seconds(seconds);
        // The crocodile may have left the water during the wait, so the biome is checked again.
        if (IsInWater)
            GoInvisible();
    }

    private void Hide(bool isHidden) => _visibility.Hide(_visibilityConfig, isHidden);
}
