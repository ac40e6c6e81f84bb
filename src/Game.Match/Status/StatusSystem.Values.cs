/*
 * Keeps the status values in an array indexed by ValueKey and passes changes on to clients.
 * SetValue, SumValue and SubtractValue check the value's permissions and end in Store, which
 * writes, marks the array as changed and raises the event on request. The server's tick then calls
 * SendChangedValues, so many changes in one tick cost one message with the whole array. Clients
 * copy it over their own in OnRpcOnStatusValueChanged.
 */
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Status;

public sealed partial class StatusSystem
{
    /// <summary>The player's status values, each at its key.</summary>
    private float[] _statusValues = [];

    /// <summary>
    /// Set by Store even if the new value equals the old one, and cleared only when a message goes
    /// out.
    /// </summary>
    private bool _hasAnyValueChanged;

    /// <summary>The player's current value.</summary>
    public float GetValue(StatusValue statusValue)
    {
        if (!statusValue.AllowGet)
        {
            // A forbidden read gives 0, not the value's default.
            ReportForbidden(statusValue, "Get");
            return 0;
        }

        if (statusValue.ValueKey < 0)
            Log.Error($"StatusValue '{statusValue.Name}' is not registered in the StatusSystemConfig. Will return Default Value.");

        // A key beyond the array also yields the default, but without the error that a negative
        // key logs.
        return Knows(statusValue) ? _statusValues[statusValue.ValueKey] : statusValue.DefaultValue;
    }

    public void SetValue(StatusValue statusValue, float newValue, bool raiseOnChange)
    {
        if (statusValue.AllowSet)
            Store(statusValue, newValue, raiseOnChange);
        else
            ReportForbidden(statusValue, "Set");
    }

    public void SumValue(StatusValue statusValue, float valueToSum, bool raiseOnChange)
    {
        if (!statusValue.AllowSum)
            ReportForbidden(statusValue, "Sum");
        else
            Store(statusValue, (Knows(statusValue) ? _statusValues[statusValue.ValueKey] : 0) + valueToSum, raiseOnChange);
    }

    /// <summary>
    /// Goes through SumValue, so AllowSum decides here too.
    /// </summary>
    public void SubtractValue(StatusValue statusValue, float valueToSubtract, bool raiseOnChange) =>
        SumValue(statusValue, -valueToSubtract, raiseOnChange);

    [ClientCall(Channel = 2)] public partial void RpcOnStatusValueChanged(StatusValuesSyncData data);

    private static void ReportForbidden(StatusValue statusValue, string operation) =>
        Log.Error($"StatusValue '{statusValue.Name}' does not allow {operation} Operations. Check if you are using the correct Value.");

    private void OnRpcOnStatusValueChanged(StatusValuesSyncData data)
    {
        // Copies only what fits both arrays and ignores a missing one. No change event is raised
        // for received values.
        if (data.StatusValues is { } values)
            Array.Copy(values, _statusValues, Math.Min(values.Length, _statusValues.Length));
    }

    /// <summary>
    /// One comparison covers both ends, as a negative key turns into a huge uint. While the array
    /// is empty, no key is known.
    /// </summary>
    private bool Knows(StatusValue statusValue) => (uint)statusValue.ValueKey < (uint)_statusValues.Length;

    private void Store(StatusValue statusValue, float newValue, bool raiseOnChange)
    {
        if (!Knows(statusValue))
        {
            Log.Error($"StatusValue '{statusValue.Name}' is not registered in the StatusSystemConfig.");
            return;
        }

        // Written before the event, so a handler that calls GetValue reads the new number.
        _statusValues[statusValue.ValueKey] = newValue;
        _hasAnyValueChanged = true;
        if (raiseOnChange)
            statusValue.RaiseOnChangeEvent(this, newValue);

        RefreshDebugger(statusValue);
    }

    /// <summary>The values of a host are its player's own.</summary>
    private void SendChangedValues()
    {
        if (!_hasAnyValueChanged || GameCore.IsClient)
            return;

        _hasAnyValueChanged = false;
        RpcOnStatusValueChanged(new StatusValuesSyncData(_statusValues));
    }
}
