using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Passive of the panther: it stays invisible for a while when it leaves a bush.</summary>
public sealed partial class OutGrassInvisibility : GameNetworkBehaviour, IBiomeObserver, IGameFixedUpdateObserver
{
    /// <summary>Seconds for which the panther is invisible.</summary>
    [Field] private float _invisibilityDuration = 3;

    /// <summary>Seconds from the planned end of one invisibility until the next is possible.</summary>
    [Field] private float _invisibilityCooldown = 9;

    private InvisibilityController _invisibility = null!;
    private HideAndPounceController? _pounce;

    private int _cooldownUntil;

    /// <summary>Whether the panther is invisible by its passive. Its player sees the wait for the next time only afterwards.</summary>
    private bool _isActive;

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

        (_isActive, _cooldownUntil) = (true, Tick + ticks + ToTicksFromSeconds(_invisibilityCooldown));
        GameCore.Wake(this);
        _invisibility.SetupInvisibility(new InvisibilityProperties(Tick, ticks, 0), InvisibilityState.InvisibleFromPassiveSkill);
    }

    public void FixedUpdateLoop()
    {
        if (_isActive && _invisibility.IsInvisible)
            return;

        if (_isActive)
            GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar((_cooldownUntil - Tick) / (float)GameConstants.TicksPerSecond);

        _isActive = false;
        GameCore.Rest(this);
    }

    protected override void AwakeCallback()
    {
        _invisibility = GetComponent<InvisibilityController>()!;
        _pounce = GetComponent<HideAndPounceController>();
    }

    /// <summary>Returns whether a biome lets the panther become invisible: every bush except snowy ones.</summary>
    private static bool IsShady(BiomeType biome) => biome.IsBush() && biome != BiomeType.BushSnow;
}
