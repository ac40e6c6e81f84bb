using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Passive of the panther: it stays invisible for a while when it leaves a bush.</summary>
public sealed partial class OutGrassInvisibility : GameNetworkBehaviour, IBiomeObserver, IInvisibilityState
{
    /// <summary>Seconds for which the panther is invisible.</summary>
    [Field] private float _invisibilityDuration = 3;

    /// <summary>Seconds from the planned end of one invisibility until the next is possible.</summary>
    [Field] private float _invisibilityCooldown = 9;

    private InvisibilityController _invisibility = null!;
    private HideAndPounceController? _pounce;

    /// <summary>Tick until which the passive is not ready. Clients compute it themselves to show the wait.</summary>
    private int _cooldownUntil;

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        if (!IsServer || Tick < _cooldownUntil || !IsShady(oldBiome) || IsShady(newBiome) || _pounce is { IsJumping: true })
            return;

        var ticks = ToTicksFromSeconds(_invisibilityDuration);
        if (_invisibility.IsInvisible)
        {
            _invisibility.IncreaseDuration(Math.Max(ticks - _invisibility.RemainingTicks, 0));
            return;
        }

        Rest();
        _invisibility.SetupInvisibility(new InvisibilityProperties(Tick, ticks, 0), InvisibilityState.InvisibleFromPassiveSkill);
    }

    public void OnChangeInvisibilityState(InvisibilityState oldState, InvisibilityState newState)
    {
        if (newState == InvisibilityState.InvisibleFromPassiveSkill)
        {
            Rest();
        }
        else if (oldState == InvisibilityState.InvisibleFromPassiveSkill && IsLocalPlayer && Tick < _cooldownUntil)
        {
            foreach (var bar in SceneObject.Each<IPlayerSkillCooldown>())
                bar.StartPlayerSkillCooldown((_cooldownUntil - Tick) / (float)GameConstants.TicksPerSecond, 0);
        }
    }

    protected override void AwakeCallback()
    {
        _invisibility = GetComponent<InvisibilityController>()!;
        _pounce = GetComponent<HideAndPounceController>();
    }

    /// <summary>Returns whether a biome lets the panther become invisible: every bush except snowy ones.</summary>
    private static bool IsShady(BiomeType biome) => biome.IsBush() && biome != BiomeType.BushSnow;

    private void Rest() => _cooldownUntil = Tick + ToTicksFromSeconds(_invisibilityDuration) + ToTicksFromSeconds(_invisibilityCooldown);
}
