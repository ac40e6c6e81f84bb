/*
 * Writes debug lines to the carrier's log and sends the selected statuses and values as one text
 * through the carrier's RPC. The two public Refresh overloads act as filters: they pass a change
 * on only while debugging is on and the changed key is selected. The private one then rebuilds the
 * whole text, not just the line that changed.
 */
using Game.Match.Cheats;

namespace Game.Match.Status;

/// <summary>Logs the statuses and values that a developer has selected on the cheat page.</summary>
[Reusable]
internal sealed partial class StatusDebugger(StatusSystem carrier)
{
    [Dependency] private partial DebugOptionsCheats Cheats { get; }

    /// <summary>Whether debugging is on. Callers should check it before they build a text.</summary>
    public bool IsOn => Cheats.StatusSystemDebug && carrier.IsServer;

    /// <summary>
    /// Does not check IsOn itself, so a caller that skips the check logs regardless.
    /// </summary>
    public void Log(string message) => carrier.LogDebug($"StatusSystem ({carrier.Name} Id:{carrier.NetId}) {message}");

    public void Refresh(StatusBehaviour behaviour)
    {
        if (IsOn && Cheats.SelectedStatusSystemBehaviours.Contains(behaviour.BehaviourKey))
            Refresh();
    }

    public void Refresh(StatusValue value)
    {
        if (IsOn && Cheats.SelectedStatusSystemValues.Contains(value.ValueKey))
            Refresh();
    }

    private void Refresh()
    {
        var config = carrier.Config;
        // The cast turns a negative key such as -1 into a huge number, so one comparison rejects
        // keys below and above the list's range.
        var behaviours = Cheats.SelectedStatusSystemBehaviours
            .Where(key => (uint)key < (uint)config.StatusExecutionOrder.Count)
            .Select(key => $"{config.StatusExecutionOrder[key].Name}: Active Count ({carrier.Applications.ActiveOf(key).Count})");
        var values = Cheats.SelectedStatusSystemValues
            .Where(carrier.Values.Knows)
            .Select(key => $"{config.StatusValues[key].Name}: Value = {carrier.Values[key]}");
        // Both queries are lazy and only run here, so counts and values are read at the moment of
        // sending.
        carrier.RpcUpdateDebuggerUI(string.Join('\n', behaviours.Concat(values)));
    }
}
