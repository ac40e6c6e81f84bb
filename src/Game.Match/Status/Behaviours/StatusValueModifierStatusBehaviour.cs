/*
 * Adds an amount to one status value when an application becomes active and subtracts it when the
 * application stops. The amount is kept in ValueStatusData, which must match what was added, or
 * the value would stay shifted after the end. OnOverwrite therefore changes the data and the
 * carrier's sum together. Derived behaviours can extend both the methods and the data.
 */
using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>Raises or lowers one of the carrier's status values while the status lasts.</summary>
public partial class StatusValueModifierStatusBehaviour : StatusBehaviour, StatusBehaviour.IParallelMaxPriority
{
    private const float SmallestDifference = 0.0001f;

    [Field] public StatusValue StatusValue { get; private set; } = null!;

    /// <remarks>Returns null without an amount. The status then lasts, but changes nothing.</remarks>
    public override StatusData? CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null)
    {
        if (attributes.Find(StatusAttributes.Value) is not { } value)
            return null;

        // Reused data keeps its StatusSystem, which cannot be set again. This works because the
        // reserve belongs to one carrier. Only the amount has to be renewed.
        var data = statusSystem.Applications.Reserve.FindData<ValueStatusData>() ?? new ValueStatusData(statusSystem);
        data.Value = value;
        LogDebug(data, "CreateData");
        return data;
    }

    public override void OnApply(StatusData? currentStatusData)
    {
        if (currentStatusData is not ValueStatusData data)
            return;

        LogDebug(data, "Apply");
        data.StatusSystem.SumValue(StatusValue, data.Value, raiseOnChange: true);
    }

    public override void OnRemove(StatusData? currentStatusData)
    {
        if (currentStatusData is not ValueStatusData data)
            return;

        LogDebug(data, "Remove");
        data.StatusSystem.SubtractValue(StatusValue, data.Value, raiseOnChange: true);
    }

    public override bool OnOverwrite(StatusData? currentStatusData, IReadOnlyDictionary<string, float>? attributes)
    {
        if (currentStatusData is not ValueStatusData data || attributes.Find(StatusAttributes.Value) is not { } value)
            return false;

        // A nearly equal amount leaves the sum alone and raises no change, but true still lets the
        // caller take over the new duration, source and effect.
        if (MathF.Abs(data.Value - value) < SmallestDifference)
            return true;

        LogDebug(data, "Overwrite", $"to Value = {value}");
        // The old amount leaves silently, so that only the final sum is announced. With a sum of
        // 1.2 that includes 0.2, an overwrite with 0.5 goes through 1.0 and reports 1.5.
        data.StatusSystem.SubtractValue(StatusValue, data.Value, raiseOnChange: false);
        data.Value = value;
        data.StatusSystem.SumValue(StatusValue, value, raiseOnChange: true);
        return true;
    }

    /// <summary>Rates a value in hundredths, as some values are shares.</summary>
    public int GetParallelMaxPriority(StatusData? currentStatusData) =>
        currentStatusData is ValueStatusData data ? Math.Abs((100 * data.Value).ToWhole()) : 0;

    private protected void LogDebug(ValueStatusData data, string operation, string appended = "")
    {
        var carrier = data.StatusSystem;
        if (carrier.IsDebugging)
            carrier.LogDebug($"'{Name}' ({carrier.Name} Id:{carrier.NetId}) <{operation}> Value = {data.Value} {appended}");
    }

    private protected class ValueStatusData(StatusSystem statusSystem) : StatusData
    {
        public StatusSystem StatusSystem { get; } = statusSystem;

        /// <summary>The amount that the status has added.</summary>
        public float Value { get; set; }
    }
}
