using System.Numerics;
using Game.Match.Bots;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>
/// Counts the shots of bots at one player as the player perceives them: enemies that never shoot from a distance feel like targets.
/// </summary>
internal sealed class Gunfire(PlayerController victim)
{
    /// <summary>The distance in world units from which on a fight is no longer close combat.</summary>
    private const float CloseCombatDistance = 4;

    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private readonly Dictionary<(SceneObject, InventorySlotType), float> _cooldowns = [];

    public int Near { get; private set; }

    public int Far { get; private set; }

    /// <summary>Must be called every tick; returns the number of new shots.</summary>
    public int Listen()
    {
        var before = Near + Far;
        foreach (var other in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
        {
            if (!other.ActiveSelf || other.GetComponent<PlayerBotController>() is not { } bot || bot.Memory.Target != victim.SceneObject)
                continue;

            foreach (var slot in Weapons)
            {
                var left = bot.Inventory.GetCooldownTimePercentLeft(slot);
                if (_cooldowns.TryGetValue((other, slot), out var last) && left > last)
                    Count(Vector3.Distance(other.Transform.Position, victim.Transform.Position));

                _cooldowns[(other, slot)] = left;
            }
        }

        return Near + Far - before;
    }

    private void Count(float distance)
    {
        if (distance > CloseCombatDistance)
            Far++;
        else
            Near++;
    }
}
