/*
 * Tests what becomes of inputs that are pending when a deathmatch player dies: a special, a
 * purchase and a buffered shot. Each test joins one player to a dedicated match, lets an input and
 * a death fall together on the server, waits, and then looks at charges, the answer or the number
 * of uses. DieWith does this for the first two tests; the shot test kills from an observer in the
 * game loop instead, because its input has to travel from the client first.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Simulation;

namespace Game.Match.Tests.Rulesets;

/// <summary>Players who are killed in a deathmatch return. What they did in the tick of their death must not follow them.</summary>
public sealed class DeathmatchInputTests : IDisposable
{
    private const InventorySlotType Weapon = InventorySlotType.FirstWeapon;

    private readonly OpenMatch _match = OpenMatch.Dedicated(gameMode: "deathmatch");

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// The charge is taken as soon as the input is added, which the first assert shows, and given
    /// back once the input is dropped because of the death.
    /// </summary>
    [Fact]
    public void A_special_that_comes_too_late_before_a_death_is_not_spent()
    {
        var ann = _match.Join("ann");
        _match.WaitForStart();
        var inventory = _match.ServerSide.Find(ann.Own!).GetComponent<GameInventoryController>()!;
        var charges = Charges();
        DieWith(ann, new SpecialGameInput(InventorySlotType.Special, 0, 0, Vector2.UnitX));
        Assert.NotEqual(charges, Charges());
        _match.Wait(0.3);
        Assert.Equal(charges, Charges());

        short Charges() => _match.ServerSide.Run(() => inventory.CheckForCharges(InventorySlotType.Special));
    }

    /// <summary>The button sells nothing more before the answer.</summary>
    [Fact]
    public void A_purchase_in_the_tick_of_a_death_is_answered()
    {
        var ann = _match.Join("ann");
        _match.WaitForStart();
        // Stays null until the callback comes. Assert.False also fails on null, so a missing
        // answer cannot pass as a refusal.
        bool? answer = null;
        ann.Side.Run(() => ann.Own!.GetComponent<ConsumablesPurchaseController>()!.OnProcessingEndWithSuccess += (_, _, isSold) => answer = isSold);
        DieWith(ann, new MedKitPurchaseInput(InventorySlotType.FirstMedKit, 0));
        _match.Wait(0.3);
        Assert.False(answer);
    }

    /// <summary>A shot that is released early waits until its weapon is ready.</summary>
    [Fact]
    public void An_early_shot_in_the_tick_of_a_death_does_not_keep_later_ones_from_leaving()
    {
        var ann = _match.Join("ann");
        _match.WaitForStart();
        var inventory = _match.ServerSide.Find(ann.Own!).GetComponent<GameInventoryController>()!;
        // This shot is still waiting for its weapon when the observer below kills the player.
        ShootEarly();
        var isDead = false;
        // Tries again in each tick until the damage is accepted. The flag then keeps the player
        // alive after the return, for the second shot.
        _match.ServerSide.Run(() => GameCore.Instance!.GameLoop.AddObserver(new Ticker(() =>
        {
            if (!isDead)
                isDead = inventory.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
        })));
        _match.Wait(6);

        // The second shot is made by the returned player. If the first one still blocked the
        // queue, the count would not rise by one.
        var uses = ShootEarly();
        _match.Wait(1);
        Assert.Equal(uses + 1, Uses());

        // Returns the number of shots before the early one.
        int ShootEarly()
        {
            // Gives the player a skill for the weapon slot before each round, so that the helper
            // also works after a death.
            _match.ServerSide.Run(() => inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(Weapon)).GetSkillProfile(SkillRarity.Epic)!, out _));
            _match.Wait(0.2);
            ann.Do(static input => input.ShootInput(Vector2.UnitX, Weapon, canceled: false));
            _match.Wait(0.2);
            // The shot above makes the weapon wait. Once at most 8 ticks are left, the next shot
            // is buffered with just that remainder, so it is released early but not yet carried
            // out.
            Patience.Until(() => TicksLeft() <= 8, () => _match.Wait(0.05));

            var before = Uses();
            ann.Do(input => input.BufferInput(TicksLeft(), Vector2.UnitX, Weapon, canceled: false));
            return before;
        }

        int Uses() => _match.ServerSide.Run(() => inventory.GetSkillUsedId(Weapon));

        int TicksLeft() => ann.Side.Run(() => ann.Own!.GetComponent<GameInventoryController>()!.RemainingTimeToUseSkill(Weapon));
    }

    /// <summary>Kills a player after an input has arrived, and before it is carried out.</summary>
    private void DieWith<T>(Visitor player, T input) where T : struct, IGameInput<T> => _match.ServerSide.Run(() =>
    {
        // Both calls happen within one Run on the server, so no tick comes between the arrival of
        // the input and the death. Invincibility is bypassed because it could otherwise absorb the
        // damage.
        var own = _match.ServerSide.Find(player.Own!);
        own.GetComponent<GameInputController>()!.AddInput(input, sendToServer: true, serverValidation: false);
        own.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
    });
}
