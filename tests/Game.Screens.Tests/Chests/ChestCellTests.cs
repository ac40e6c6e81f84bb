/*
 * Follows the chest picture in a cell through locked, unlocking, ready and emptied. Motion is
 * detected by sampling: a changing scale is breathing, a changing position is jumping. The steps
 * build on each other, since all of them use the same cell and the same passing time.
 */
using System.Numerics;
using Engine.Ui;
using Game.Account.Chests;
using Game.Metagame;
using Game.Platform.Tweens;
using Game.Screens.Chests;
using Protos;

namespace Game.Screens.Tests.Chests;

public sealed class ChestCellTests : ScreenTest
{
    [Fact]
    public void A_chest_breathes_while_it_unlocks_jumps_when_it_is_ready_and_leaves_its_slot_at_rest()
    {
        var chest = new DataChest { Type = "chest_1", League = 1 };
        Account.Chests.Data.MatchChests.Add(chest);
        Account.Chests.Touch();
        var cell = Make<ChestCellView>();
        cell.Chest = ChestRules.Find(Account, ChestType.MatchChest, 0);
        var picture = cell.GetComponentInChildren<UITween_ActionPlayer>(includeInactive: true)!.Transform;
        var ground = picture.LocalPosition;
        Assert.Equal((false, false), Watch());

        chest.UnlockTimestamp = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 20;
        Account.Chests.Touch();
        Assert.Equal((true, false), Watch());
        // Watching took about 3 of the 20 seconds, so this wait surely passes the unlock time.
        Wait(20);
        Assert.Equal((true, true), Watch());

        // The slot is emptied in the middle of a jump.
        Patience.Until(() => picture.LocalPosition != ground, () => Wait(0.02));

        cell.Chest = new MetagameChest(Account, ChestType.MatchChest, 0, new DataChest());
        Assert.Equal((false, false), Watch());
        // Standing still isn't enough: a tween stopped halfway would leave the picture displaced
        // or stretched for the next chest.
        Assert.Equal((ground, Vector3.One), (picture.LocalPosition, picture.LocalScale));

        (bool Stretches, bool Leaps) Watch()
        {
            // Gives the cell time to take up the change first, so that a single jump to the new
            // state isn't counted as motion. The 60 samples then span 3 seconds.
            Wait(0.1);
            var (scales, places) = (new HashSet<Vector3>(), new HashSet<Vector3>());
            for (var moment = 0; moment < 60; moment++)
            {
                Wait(0.05);
                scales.Add(picture.LocalScale);
                places.Add(picture.LocalPosition);
            }

            return (scales.Count > 1, places.Count > 1);
        }
    }
}
