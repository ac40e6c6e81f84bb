using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Lets the panther take the shade of a bush along when it leaves one.</summary>
public sealed partial class OutGrassInvisibility : GameNetworkBehaviour, IBiomeObserver, IInvisibilityState
{
    /// <summary>Seconds.</summary>
    [Field] private float _invisibilityDuration = 3;

    /// <summary>Seconds from the planned end of one invisibility to the next.</summary>
    [Field] private float _invisibilityCooldown = 9;

    private InvisibilityController _invisibility = null!;
    private HideAndPounceController? _pounce;

    /// <summary>Clients work it out for themselves, to show how long that is.</summary>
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

    /// <summary>Snow on the leaves gives no shade.</summary>
    private static bool IsShady(BiomeType biome) => biome.IsBush() && biome != BiomeType.BushSnow;

    private void Rest() => _cooldownUntil = Tick + ToTicksFromSeconds(_invisibilityDuration) + ToTicksFromSeconds(_invisibilityCooldown);
}
