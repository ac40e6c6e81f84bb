using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Instincts;

/// <summary>Wakes those of its character's instincts that the player has earned.</summary>
[Reusable]
public sealed partial class PrimalInstinctsController : GameNetworkBehaviour
{
    /// <param name="equippedPrimalInstinct">What the instinct is called; others have no such instinct.</param>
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
