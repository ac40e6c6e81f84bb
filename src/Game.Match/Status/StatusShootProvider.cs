using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>Holds the statuses that a player's shots bring to whom they hit, from the shots made now on.</summary>
[Reusable]
public sealed partial class StatusShootProvider : GameBehaviour
{
    private readonly OrderedDictionary<int, StatusShootData> _statusShoots = [];
    private StatusShootData[] _shots = [];
    private VisualEffectWeapon[] _looks = [];
    private int _countStatusOperation;

    /// <summary>Adds a status to the player's shots; the answer is what takes it back.</summary>
    /// <param name="statusBehaviour">The status.</param>
    /// <param name="statusDurationInTicks">None lasts for good.</param>
    /// <param name="sourceId">The player whose doing it is.</param>
    /// <param name="parameters">The status's numbers, named as in <see cref="StatusAttributes"/>.</param>
    /// <param name="effectTypeOnPlayer">Shown on whoever has the status.</param>
    /// <param name="effectTypeOnWeapon">Shown on the weapon and its shots.</param>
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

    /// <summary>Takes a status from the shots after a time, never within the call.</summary>
    public void RemoveStatusToShoot(int id, float delayInSeconds) => StartRoutine(RemoveLater(id, delayInSeconds));

    /// <summary>What a shot made now brings along; shots share it.</summary>
    public StatusShootData[] GetStatusShootArray() => _shots;

    /// <inheritdoc cref="GetStatusShootArray"/>
    public VisualEffectWeapon[] GetStatusEffectsOnWeapon() => _looks;

    private IEnumerator<Wait> RemoveLater(int id, float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (_statusShoots.Remove(id))
            Gather();
    }

    private void Gather()
    {
        _shots = [.. _statusShoots.Values];
        _looks = [.. _shots.Select(static shot => shot.EffectTypeOnWeapon).Where(static look => look != VisualEffectWeapon.None)];
    }
}
