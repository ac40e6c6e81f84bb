using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>Holds the statuses that a player's shots apply to their victims. Changes only affect later shots.</summary>
[Reusable]
public sealed partial class StatusShootProvider : GameBehaviour
{
    private readonly OrderedDictionary<int, StatusShootData> _statusShoots = [];
    private StatusShootData[] _shots = [];
    private VisualEffectWeapon[] _looks = [];
    private int _countStatusOperation;

    /// <summary>Adds a status to the player's shots. Returns the id by which it can be removed.</summary>
    /// <param name="statusBehaviour">The status.</param>
    /// <param name="statusDurationInTicks">Duration in ticks; null for no end.</param>
    /// <param name="sourceId">The network id of the player who counts as the source.</param>
    /// <param name="parameters">The status's values, by the names in <see cref="StatusAttributes"/>.</param>
    /// <param name="effectTypeOnPlayer">The effect that is shown on the victim.</param>
    /// <param name="effectTypeOnWeapon">The effect that is shown on the weapon and its shots.</param>
    public int AddStatusToShoot(
        StatusBehaviour statusBehaviour,
        int? statusDurationInTicks,
        uint? sourceId,
        IReadOnlyDictionary<string, float>? parameters,
        EffectType effectTypeOnPlayer,
        VisualEffectWeapon effectTypeOnWeapon)
    {
        var id = GetNextId();
        _statusShoots.Add(id, new StatusShootData(statusBehaviour, statusDurationInTicks, sourceId, parameters, effectTypeOnPlayer, effectTypeOnWeapon));
        Gather();
        return id;
    }

    public int GetNextId() => ++_countStatusOperation;

    /// <summary>Removes a status from the shots after a delay. Even without one, it is not removed before the call returns.</summary>
    /// <remarks>Not a routine, which would end without the removal when Joey goes into the pouch and is switched off.</remarks>
    public void RemoveStatusToShoot(int id, float delayInSeconds) => Tween.After(delayInSeconds, () => Remove(id)).For(this);

    /// <summary>The statuses of shots that are fired now. All shots share the array.</summary>
    public StatusShootData[] GetStatusShootArray() => _shots;

    /// <inheritdoc cref="GetStatusShootArray"/>
    public VisualEffectWeapon[] GetStatusEffectsOnWeapon() => _looks;

    private void Remove(int id)
    {
        if (_statusShoots.Remove(id))
            Gather();
    }

    private void Gather()
    {
        _shots = [.. _statusShoots.Values];
        _looks = [.. _shots.Select(static shot => shot.EffectTypeOnWeapon).Where(static look => look != VisualEffectWeapon.None)];
    }
}
