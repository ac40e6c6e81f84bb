/*
 * Reports picked statuses and values to clients as text while debugging is on. Changes elsewhere
 * in the class call a RefreshDebugger overload, which drops keys that are not picked; the overload
 * without parameters then builds one text for the whole selection and sends it. LogDebug sends
 * single lines by a call of its own.
 */
using Engine.Network;
using Game.Match.Cheats;

namespace Game.Match.Status;

/// <remarks>Developers follow statuses and values that they pick on the cheat page.</remarks>
public sealed partial class StatusSystem
{
    /// <summary>
    /// Must be set before IsDebugging is read, on clients too, because the cheat switch is tested
    /// before IsServer.
    /// </summary>
    private DebugOptionsCheats _cheats = null!;

    /// <summary>Somebody wants to know; ask before making up a text.</summary>
    internal bool IsDebugging => _cheats.StatusSystemDebug && IsServer;

    /// <summary>Puts a line into the messages to all clients, for whoever looks into them.</summary>
    internal void LogDebug(string message) => RpcLogOnClient(message);

    [ClientCall] public partial void RpcLogOnClient(string message);

    [ClientCall] public partial void RpcUpdateDebuggerUI(string info);

    private static void OnRpcLogOnClient(string message)
    {
    }

    private static void OnRpcUpdateDebuggerUI(string info) =>
        Log.Error($"Calling Debug Function '{nameof(RpcUpdateDebuggerUI)}' on a Retail Build.");

    private void RefreshDebugger(StatusBehaviour behaviour)
    {
        if (IsDebugging && _cheats.SelectedStatusSystemBehaviours.Contains(behaviour.BehaviourKey))
            RefreshDebugger();
    }

    private void RefreshDebugger(StatusValue value)
    {
        if (IsDebugging && _cheats.SelectedStatusSystemValues.Contains(value.ValueKey))
            RefreshDebugger();
    }

    private void RefreshDebugger()
    {
        // Keys outside the list are skipped; the cast to uint turns down negative ones as well,
        // since -1 becomes 4294967295. A picked status without a stack is listed with 0.
        var behaviours = _cheats.SelectedStatusSystemBehaviours
            .Where(key => (uint)key < (uint)_config.StatusExecutionOrder.Count)
            .Select(key => $"{_config.StatusExecutionOrder[key].Name}: Active Count ({(_statusStack.TryGetValue(key, out var stack) ? stack.ActiveBehaviours.Count : 0)})");
        // Filtered by the array's length, so the config's StatusValues must be at least as long.
        var values = _cheats.SelectedStatusSystemValues
            .Where(key => (uint)key < (uint)_statusValues.Length)
            .Select(key => $"{_config.StatusValues[key].Name}: Value = {_statusValues[key]}");
        RpcUpdateDebuggerUI(string.Join('\n', behaviours.Concat(values)));
    }
}
