namespace Game.Match.Status;

/// <summary>Converts a number of tiers to a share, and sets another status value to it.</summary>
public sealed partial class TierConversionOnChange : StatusValueOnChangeBehaviour
{
    /// <summary>The share for each positive tier, from tier 0 on.</summary>
    [Field] public List<float> PositiveTierTable { get; private set; } = [.. Enumerable.Range(0, 21).Select(static tier => tier / 20f)];

    /// <summary>The share for each negative tier, from tier 0 on.</summary>
    [Field] public List<float> NegativeTierTable { get; private set; } = [.. Enumerable.Range(0, 16).Select(static tier => -tier / 20f)];

    /// <summary>The status value that is set to the share.</summary>
    [Field] public StatusValue StatusValue { get; private set; } = null!;

    /// <summary>The share for a number of tiers. Beyond the end of the table, the last entry counts.</summary>
    public float ConvertToPercentage(float newValue)
    {
        var table = newValue > 0 ? PositiveTierTable : NegativeTierTable;
        return table[Math.Clamp(MathF.Abs(newValue).ToWhole(), 0, table.Count - 1)];
    }

    /// <inheritdoc cref="ConvertToPercentage"/>
    public float GetValueFromTierTable(float tier) => ConvertToPercentage(tier);

    public override void OnValueChanged(StatusSystem statusSystem, float newValue)
    {
        var share = ConvertToPercentage(newValue);
        if (statusSystem.IsDebugging)
            statusSystem.LogDebug($"'{Name}' ({statusSystem.Name} Id:{statusSystem.NetId}) <OnChange> Current Tier {newValue} => {share * 100}%");

        statusSystem.SetValue(StatusValue, share, raiseOnChange: true);
    }
}
