using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Instincts;

/// <summary>Enables the instinct of its character that the player has equipped.</summary>
[Reusable]
public sealed partial class PrimalInstinctsController : GameNetworkBehaviour
{
    /// <param name="equippedPrimalInstinct">The key of the instinct, which may belong to another character.</param>
    public void Setup(string? equippedPrimalInstinct)
    {
        var instinct = Find(equippedPrimalInstinct);
        if (instinct.Exists())
            instinct.Enable();
    }

    protected override void StartCallback()
    {
        base.StartCallback();
        if (GetComponent<PlayerController>()?.Profile?.CharacterUpgrade?.AchievedPrimalInstincts is not { } achieved)
            return;

        foreach (var key in achieved.Keys)
            Setup(key);
    }

    private PrimalInstinct? Find(string? id) => Array.Find(GetComponents<PrimalInstinct>(), instinct => instinct.ID == id);
}
