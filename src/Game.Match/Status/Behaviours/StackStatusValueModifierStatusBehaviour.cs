using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>Changes one of the carrier's status values further with every application, and shows the number of stacks.</summary>
/// <remarks>Designed for <see cref="BehaviourStackStrategy.Overwrite"/>: later applications add to the first one.</remarks>
public sealed partial class StackStatusValueModifierStatusBehaviour : StatusValueModifierStatusBehaviour
{
    [Dependency] private partial GameCore Core { get; }

    [Field(Alias = "_stackType")] public StackType StackType { get; private set; }

    /// <summary>Whether minions can have the status, too.</summary>
    [Field] private bool _shouldStackOnMinions;

    /// <summary>Whether an application by an enemy of the last source resets the stacks.</summary>
    [Field] private bool _resetOnEnemyStack;

    /// <summary>Whether an application by a teammate of the last source resets the stacks.</summary>
    [Field] private bool _resetOnAllyStack;

    public override StatusData? CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null)
    {
        if (base.CreateStatusData(statusSystem, attributes, type, source, duration) is not ValueStatusData data
            || (!_shouldStackOnMinions && statusSystem.Controller is { IsChild: true }))
            return null;

        return new StackValueStatusData(statusSystem) { Value = data.Value, Source = source };
    }

    public override void OnApply(StatusData? currentStatusData)
    {
        base.OnApply(currentStatusData);
        if (currentStatusData is StackValueStatusData data)
            ShowStacks(data, (int)data.Value);
    }

    public override void OnRemove(StatusData? currentStatusData)
    {
        base.OnRemove(currentStatusData);
        if (currentStatusData is StackValueStatusData data)
            ShowStacks(data, 0);
    }

    public override bool OnOverwrite(StatusData? currentStatusData, IReadOnlyDictionary<string, float>? attributes)
    {
        if (currentStatusData is not StackValueStatusData { Source: { } source } data
            || attributes.Find(StatusAttributes.Value) is not { } value
            || attributes.Find(StatusAttributes.AttackerId) is not { } attackerId)
            return false;

        var attacker = (uint)attackerId;
        if (Core.RefereeHolder.IsSameTeam(source, attacker, strongOnly: false) ? _resetOnAllyStack : _resetOnEnemyStack)
        {
            data.StatusSystem.SetValue(StatusValue, 0, raiseOnChange: false);
            data.Value = 0;
        }

        data.Source = attacker;
        data.StatusSystem.SumValue(StatusValue, value, raiseOnChange: true);
        data.Value += value;
        LogDebug(data, "Overwrite Stack", $"to Value = {data.Value}");
        ShowStacks(data, (int)data.Value);
        return true;
    }

    private void ShowStacks(StackValueStatusData data, int stacks) => data.StatusSystem.TriggerOnStackChange(StackType, stacks);

    private sealed class StackValueStatusData(StatusSystem statusSystem) : ValueStatusData(statusSystem)
    {
        /// <summary>The network id of the last source.</summary>
        public uint? Source { get; set; }
    }
}
