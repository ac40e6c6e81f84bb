/*
 * Stores a player's status values in an array indexed by ValueKey and filled from the config's
 * defaults. Writes check the value's permission, then go through Change, which marks the array as
 * changed. SendValues sends the whole array from a server that is not also a client, and receivers
 * copy it over their own.
 */
using Engine;
using Engine.Network;

namespace Game.Match.Health;

public sealed partial class StatusSystem
{
    [Field] private StatusSystemConfig _config = null!;

    /// <summary>
    /// Empty until InitializeValues runs; before that, permitted reads give the default and writes
    /// are dropped.
    /// </summary>
    private float[] _statusValues = [];
    private bool _hasAnyValueChanged;

    /// <summary>The owner's current value, or the default of a value that no player has.</summary>
    public float GetValue(StatusValue statusValue)
    {
        if (!Allows(statusValue.AllowGet, "Get", statusValue))
            return 0;

        if (statusValue.ValueKey < 0)
            Log.Error($"StatusValue '{statusValue.Name}' is not registered in the StatusSystemConfig. Will return Default Value.");

        return IsRegistered(statusValue) ? _statusValues[statusValue.ValueKey] : statusValue.DefaultValue;
    }

    public void SetValue(StatusValue statusValue, float newValue, bool raiseOnChange)
    {
        if (Allows(statusValue.AllowSet, "Set", statusValue))
            Change(statusValue, newValue, raiseOnChange);
    }

    /// <summary>
    /// AllowSum governs subtraction too, which arrives here negated: 1 minus 0.25 is summed as 1 +
    /// -0.25 = 0.75.
    /// </summary>
    public void SumValue(StatusValue statusValue, float valueToSum, bool raiseOnChange)
    {
        if (Allows(statusValue.AllowSum, "Sum", statusValue) && IsRegistered(statusValue))
            Change(statusValue, _statusValues[statusValue.ValueKey] + valueToSum, raiseOnChange);
    }

    public void SubtractValue(StatusValue statusValue, float valueToSubtract, bool raiseOnChange) =>
        SumValue(statusValue, -valueToSubtract, raiseOnChange);

    [ClientCall(Channel = 2)]
    private partial void RpcOnStatusValueChanged(float[] statusValues);

    private static bool Allows(bool allowed, string operation, StatusValue statusValue)
    {
        if (!allowed)
            Log.Error($"StatusValue '{statusValue.Name}' does not allow {operation} Operations. Check if you are using the correct Value.");

        return allowed;
    }

    /// <summary>
    /// The cast turns -1 into 4294967295, so one comparison rejects negative keys as well as those
    /// past the end.
    /// </summary>
    private bool IsRegistered(StatusValue statusValue) => (uint)statusValue.ValueKey < (uint)_statusValues.Length;

    private void Change(StatusValue statusValue, float newValue, bool raiseOnChange)
    {
        if (!IsRegistered(statusValue))
            return;

        // Stored before the event is raised, so a handler that calls GetValue already sees the new
        // number.
        _statusValues[statusValue.ValueKey] = newValue;
        _hasAnyValueChanged = true;
        if (raiseOnChange)
            statusValue.RaiseOnChangeEvent(this, newValue);
    }

    private void InitializeValues() => _statusValues = _config.StatusValues.ConvertAll(static value => value.DefaultValue).ToArray();

    private void SendValues()
    {
        if (!_hasAnyValueChanged || !IsServer || IsClient)
            return;

        _hasAnyValueChanged = false;
        RpcOnStatusValueChanged(_statusValues);
    }

    private void OnRpcOnStatusValueChanged(float[]? statusValues)
    {
        // Copies only the shared length: 3 received values over 5 local ones leave the last 2 as
        // they were. No change event is raised here.
        if (!IsServer && statusValues != null)
            statusValues.AsSpan(0, Math.Min(statusValues.Length, _statusValues.Length)).CopyTo(_statusValues);
    }
}
