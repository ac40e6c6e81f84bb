/*
 * Holds one float per configured status value in an array that ValueKey indexes. Setup fills it
 * with defaults; Set and Sum check the value's permission and go through Store, which writes,
 * marks the table as changed and can run the value's reactions. SendChanges then passes the whole
 * array to clients in one message, and Receive copies such a table in.
 */
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>The status values of a player, by their keys.</summary>
[Reusable]
internal sealed partial class StatusValues(StatusSystem carrier, StatusDebugger debugger)
{
    private float[] _values = [];
    private bool _hasAnyChanged;

    /// <summary>The list itself, not a copy.</summary>
    public StatusValuesSyncData Shared => new(_values);

    public float this[int key] => _values[key];

    /// <summary>
    /// The position in the list becomes the key, so the order must match each value's ValueKey.
    /// </summary>
    public void Setup(IReadOnlyList<StatusValue> values) => _values = [.. values.Select(static value => value.DefaultValue)];

    /// <summary>
    /// The cast turns -1, the key of an unlisted value, into 4294967295, so one comparison rejects
    /// both negative and too large keys.
    /// </summary>
    public bool Knows(int key) => (uint)key < (uint)_values.Length;

    public float Get(StatusValue value)
    {
        if (!value.AllowGet)
        {
            ReportForbidden(value, "Get");
            return 0;
        }

        if (value.ValueKey < 0)
            Log.Error($"StatusValue '{value.Name}' is not registered in the StatusSystemConfig. Will return Default Value.");

        return Knows(value.ValueKey) ? _values[value.ValueKey] : value.DefaultValue;
    }

    public void Set(StatusValue value, float newValue, bool raiseOnChange)
    {
        if (value.AllowSet)
            Store(value, newValue, raiseOnChange);
        else
            ReportForbidden(value, "Set");
    }

    public void Sum(StatusValue value, float addend, bool raiseOnChange)
    {
        // Sum needs only AllowSum, as it reads the array directly. An unknown key counts as 0
        // here, but Store then logs it and drops the result.
        if (!value.AllowSum)
            ReportForbidden(value, "Sum");
        else
            Store(value, (Knows(value.ValueKey) ? _values[value.ValueKey] : 0) + addend, raiseOnChange);
    }

    /// <summary>On the server, sends changes to clients. A host needs no message, as its client reads the same values.</summary>
    public void SendChanges()
    {
        if (!_hasAnyChanged || GameCore.IsClient)
            return;

        _hasAnyChanged = false;
        carrier.RpcOnStatusValueChanged(Shared);
    }

    public void Receive(StatusValuesSyncData data)
    {
        // Copies only what both arrays have: of 5 received values, a table of 3 takes the first 3.
        // No reactions run.
        if (data.StatusValues is { } values)
            Array.Copy(values, _values, Math.Min(values.Length, _values.Length));
    }

    private static void ReportForbidden(StatusValue value, string operation) =>
        Log.Error($"StatusValue '{value.Name}' does not allow {operation} Operations. Check if you are using the correct Value.");

    private void Store(StatusValue value, float newValue, bool raiseOnChange)
    {
        if (!Knows(value.ValueKey))
        {
            Log.Error($"StatusValue '{value.Name}' is not registered in the StatusSystemConfig.");
            return;
        }

        // Stored before the reactions run, so that one that reads this table finds the new value.
        // An equal value counts as a change too.
        _values[value.ValueKey] = newValue;
        _hasAnyChanged = true;
        if (raiseOnChange)
            value.RaiseOnChangeEvent(carrier, newValue);

        debugger.Refresh(value);
    }
}
