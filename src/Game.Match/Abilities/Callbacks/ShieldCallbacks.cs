/*
 * Adds to or takes from the shield of touched players, with the sign chosen by the TransformAmount
 * override. Execute compares the shield before and after the change to report whether anything
 * happened, while Change applies the limits and remembers who was already touched.
 */
using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>On the server, changes the shield of each player that the ability touches.</summary>
public partial class ShieldCallbackNode : ConditionalTargetExecutionCallbackNode
{
    private readonly HashSet<uint> _playersAffected = [];

    [Field(Alias = "origin")] public ChangeHealthOrigin ShieldOrigin { get; set; }

    [Field] public bool IsInfinite { get; set; }

    [Field(Alias = "amount")] public InputDataPort<int> AmountPort { get; set; } = new();

    /// <summary>Whether to change the shield of each player only once in a run.</summary>
    [Field] public bool AffectOnce { get; set; }

    [Field] public bool PlaySoundOnce { get; set; }

    [Field] public bool SkipSound { get; set; }

    [Field(Alias = "wasApplied")] public OutputDataPort<bool> BooleanOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    protected sealed override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        var before = target.HealthController.Exists() ? target.HealthController.CurrentShield : 0;
        if (origin.AbilitySystemObject.IsServer && target is { IsPlayer: true, HasHealthController: true })
            Change(origin, target);

        // The result comes from the shield itself, so a call that leaves it as it was, such as one
        // off the server, reports false.
        origin.SetData(BooleanOutPort, target.HealthController.Exists() && target.HealthController.CurrentShield != before);
    }

    protected virtual int TransformAmount(int amount) => amount;

    private void Change(IAbilityInstance origin, AffectedTarget target)
    {
        // The player is recorded before the amount is checked, so with AffectOnce a touch whose
        // amount is rejected still uses up that player's turn.
        var isFirst = _playersAffected.Add(target.PlayerController!.NetId);
        if (AffectOnce && !isFirst)
            return;

        var amount = origin.GetData(AmountPort);
        var most = origin.AbilitySystemObject.HealthController is var own && own.Exists() ? own.ShieldLimit : 0;
        // The limit is that of the ability's own player, not the target's, and amounts outside it
        // are ignored, not clamped: with a limit of 100, both 0 and 101 do nothing. The check
        // precedes TransformAmount, so a removal of 30 passes as 30 and becomes -30.
        if (amount >= 1 && amount <= most)
            target.HealthController!.SetShield(TransformAmount(amount), ShieldOrigin, IsInfinite, SkipSound || (PlaySoundOnce && !isFirst), overrideAmount: false);
    }
}

public sealed partial class AddShieldCallbackNode : ShieldCallbackNode;

public sealed partial class RemoveShieldCallbackNode : ShieldCallbackNode
{
    protected override int TransformAmount(int amount) => -amount;
}
