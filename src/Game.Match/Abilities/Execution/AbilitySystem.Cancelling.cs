/*
 * Ends running abilities early and computes the cooldown that depends on how long they ran.
 * Requests by input or by the ability itself meet in Cancel, which sets the cooldown on the server
 * and then marks the run; the step loop ends it afterwards. Graphs with NotifyCancelViaServer are
 * cancelled by the server, which then tells clients by RPC.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Abilities;

public sealed partial class AbilitySystem
{
    private const float Percent = 100;

    /// <summary>How many ticks of cooldown a tick of the run costs.</summary>
    public static float GetCooldownMultiplier(RunningInstance abilityInstance) =>
        abilityInstance.TryGetData(NetworkDataType.Duration, out short duration) && duration != 0 && abilityInstance.TryGetData(NetworkDataType.Cooldown, out short cooldown)
            ? (float)cooldown / duration
            : 1;

    public bool CanCancel(int id) => TryFind(id, out var graph) && CanCancel(graph);

    public bool CanCancel(AbilityGraphItem abilityGraph) => abilityGraph.IsCancelable && IsActive(abilityGraph.Id);

    /// <summary>Ends a run early because its player wants it.</summary>
    public void CancelAbilityByInput(int id, InventorySlotType slotType)
    {
        if (!TryFind(id, out var graph))
            return;

        // A client does nothing here for such a graph; its run is marked when the server's RPC
        // arrives.
        if (graph.NotifyCancelViaServer && !IsServer)
            return;

        Cancel(graph, slotType, byInput: true);
        if (graph.NotifyCancelViaServer)
            RpcCancelOnClient(id, shouldExit: true);
    }

    /// <summary>Ends a run early because the ability itself wants it.</summary>
    public void FinishAbility(int id, InventorySlotType slotType)
    {
        if (TryFind(id, out var graph))
            Cancel(graph, slotType, byInput: false);
    }

    /// <summary>Marks a client's run as the server's is marked.</summary>
    [ClientCall] public partial void RpcCancelOnClient(int abilityId, bool shouldExit);

    private void OnRpcCancelOnClient(int abilityId, bool shouldExit)
    {
        // The client may have no such run, for example because it has already ended, and then the
        // message is ignored.
        if (!_dynamicInstances.TryGetValue(abilityId, out var instance))
            return;

        // False withdraws an earlier cancellation, so the run can go on.
        if (shouldExit)
            instance.CancelAbility();
        else
            instance.StopCancelAbility();
    }

    private void Cancel(AbilityGraphItem graph, InventorySlotType slotType, bool byInput)
    {
        if (!CanCancel(graph))
        {
            Log.Error("Trying to cancel an ability that is not cancelable.");
            return;
        }

        // The indexer throws for a graph without a registered run, so the check above has to come
        // first.
        var instance = _dynamicInstances[graph.Id];
        // End sets no cooldown for graphs with NotifyCancelViaServer, so those depend on this
        // call.
        if (IsServer && graph.HasDynamicCooldown)
            SetDynamicCooldown(instance, slotType);

        if (byInput)
            instance.CancelAbilityByInput();
        else
            instance.CancelAbility();
    }

    /// <summary>Lets the skill wait in proportion to how long it ran.</summary>
    private void SetDynamicCooldown(RunningInstance instance, InventorySlotType slotType)
    {
        if (!InventoryController.Exists())
            return;

        // A run that is cancelled at once still pays for the minimum length.
        var elapsed = Math.Max(Tick - instance.StartTick, LeastTicks(instance));
        // The fraction is cut off: a Duration of 2000 and a Cooldown of 5000 give a multiplier of
        // 2.5, so 15 ticks cost 37.
        var cooldown = (int)(instance.GetData<float>(NetworkDataType.CooldownMultiplier) * elapsed);
        var latency = _latencyController.Exists() ? _latencyController.TicksLatency : 0;
        var nextTick = Tick + cooldown + latency;
        InventoryController.SetTick(slotType, nextTick);
        // The server sends the owner the same tick that it stored itself, unless it is a client
        // too.
        if (!IsClient && IsConnectionReady)
            InventoryController.TargetRpcSetTick(Connection, slotType, nextTick);
    }

    /// <summary>A run counts as at least so long.</summary>
    private static int LeastTicks(RunningInstance instance)
    {
        if (!instance.TryGetData(NetworkDataType.MinCooldownPercentage, out float percentage))
            return 0;

        // With 25 percent and a Duration of 2000 this gives 500 milliseconds, which are then
        // converted to ticks.
        var milliseconds = percentage / Percent * instance.GetData<short>(NetworkDataType.Duration);
        return GameCore.ToTicks((int)MathF.Round(milliseconds));
    }
}
