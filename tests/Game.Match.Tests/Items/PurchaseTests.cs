/*
 * Checks buying with gems during a match: a client's input asks for a purchase, the server's
 * ConsumablesPurchaseController decides, and the answer comes back to the client as a price and
 * whether it was sold. Balance and prices are set on the server's profile first. The tests then
 * compare the answers with gems, inventory and recorded purchases, and also call the controller
 * directly where no input is needed.
 */
using Engine.Network;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Protos;

namespace Game.Match.Tests.Items;

public sealed class PurchaseTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance of the class for each test, so each has a match of
    /// its own, which Dispose closes afterwards.
    /// </summary>
    private readonly OpenMatch _match = OpenMatch.Dedicated();

    /// <summary>The player has 35 gems. The med-kits cost 10, 20 and 20 gems, and the limit is three.</summary>
    [Fact]
    public void Med_kits_cost_more_each_time_until_gems_or_pockets_run_out()
    {
        var ann = _match.Join("Ann");
        _match.WaitForStart();
        var own = _match.ServerSide.Run(() =>
        {
            var player = _match.ServerSide.Find(ann.Own!);
            player.Profile!.GemBalance = 35;
            // Two prices serve for three purchases: beyond the end of the list the last one, 20,
            // stays in force.
            player.Profile.ConsumablesConfig = new ConsumablesMatchConfig { IsConsumablesHealthKitEnabled = true, HealthKitPurchaseLimit = 3, HealthKitGemsPrice = { 10, 20 } };
            player.RefreshProfile();
            return player;
        });
        var shop = own.GetComponent<ConsumablesPurchaseController>()!;
        var inventory = own.GetComponent<GameInventoryController>()!;
        var answers = new List<(int Price, bool IsSold)>();
        _match.Wait(0.5);
        // Refusals arrive through this event as well, whatever its name says, with isSold false
        // and a price of 0.
        ann.Side.Run(() => ann.Own!.GetComponent<ConsumablesPurchaseController>()!.OnProcessingEndWithSuccess += (_, price, isSold) => answers.Add((price, isSold)));
        for (var i = 0; i < 3; i++)
        {
            ann.Do(static input => input.MedKitPurchaseInput(InventorySlotType.FirstMedKit));
            _match.Wait(0.5);
        }

        // The balance runs from 35 to 25 to 5. The third med-kit would cost 20, so it is refused
        // although the limit of three is not yet reached.
        Assert.Equal([(10, true), (20, true), (0, false)], answers);
        Assert.Equal([10u, 20u], shop.ConsumablesPurchases.Select(static purchase => purchase.GemCost));
        // Each input names the first med-kit slot, yet the second purchase must land in the second
        // slot instead of being lost or replacing the first.
        Assert.True(inventory.HasSkillInSlot(InventorySlotType.SecondMedKit));
        Assert.Equal((5, 5), (own.Profile!.GemBalance, ann.Own!.Profile!.GemBalance));

        // With an empty inventory, the player still has too few gems.
        _match.ServerSide.Run(() => inventory.RemoveAllSkills());
        ann.Do(static input => input.MedKitPurchaseInput(InventorySlotType.FirstMedKit));
        ann.Do(static input => input.ConsumablePurchaseInput(InventorySlotType.ThirdConsumable));
        _match.Wait(0.5);
        // The first three answers were checked above, so only the new ones are compared. Both
        // inputs were sent before one wait, and each must still get its own answer.
        Assert.Equal([(0, false), (0, false)], answers[3..]);
        Assert.Equal(20, ann.Side.Run(() => ann.Own!.GetComponent<ConsumablesPurchaseController>()!.GetNextMedKitPrice()));

        // A med-kit does not help a player who has fallen.
        _match.ServerSide.Run(() =>
        {
            // With 100 gems, the price cannot be the reason for a refusal; only the player's state
            // is left. The unchanged balance shows that nothing was charged.
            own.Profile!.GemBalance = 100;
            own.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
            shop.AddPurchase(inventory, SkillCategory.MedKit);
            Assert.Equal(100, own.Profile.GemBalance);
        });
    }

    /// <summary>The offer stays until another one is wanted, and is always refused.</summary>
    [Fact]
    public void A_random_consumable_that_the_player_can_afford_is_offered_and_not_sold()
    {
        var ann = _match.Join("Ann");
        _match.WaitForStart();
        var own = _match.ServerSide.Run(() => _match.ServerSide.Find(ann.Own!));
        var shop = own.GetComponent<ConsumablesPurchaseController>()!;
        _match.ServerSide.Run(() =>
        {
            own.Profile!.GemBalance = 15;
            own.Profile.ConsumablesConfig = new ConsumablesMatchConfig { IsConsumablesHealthKitEnabled = true, HealthKitPurchaseLimit = 3, HealthKitGemsPrice = { 10, 20 } };
            // forceNext asks for a new draw each time instead of the standing offer. With just two
            // equally likely kinds, 40 draws would all agree only once in 2 to the power of 39
            // runs.
            var offers = Enumerable.Range(0, 40).Select(_ => shop.SampleNextRandomConsumable(forceNext: true)!.SubCategory).ToHashSet();
            // The allowed kinds come first and the drawn ones second. The other way round, the
            // test would demand that all four kinds turn up.
            Assert.Subset(new HashSet<SkillSubCategory> { SkillSubCategory.Heal, SkillSubCategory.DestructibleBox, SkillSubCategory.Trap, SkillSubCategory.Barrel }, offers);
            Assert.True(offers.Count > 1);
            Assert.Equal(10, shop.GetConsumablePriceFromRarity(SkillRarity.Rare));
            Assert.Equal(0, shop.GetConsumablePriceFromRarity(SkillRarity.Epic));

            // One gem less than the lowest price leaves nothing to offer, and the result is null.
            own.Profile.GemBalance = 9;
            Assert.Null(shop.SampleNextRandomConsumable(forceNext: true));
        });

        var answers = new List<(int Price, bool IsSold)>();
        ann.Side.Run(() => ann.Own!.GetComponent<ConsumablesPurchaseController>()!.OnProcessingEndWithSuccess += (_, price, isSold) => answers.Add((price, isSold)));
        ann.Do(static input => input.ConsumablePurchaseInput(InventorySlotType.ThirdConsumable));
        _match.Wait(0.5);
        Assert.Equal([(0, false)], answers);
    }

    public void Dispose() => _match.Dispose();
}
