/*
 * Plays a dedicated match in which visitors shoot, throw, swing and use items, and compares the
 * outcome on the server with what the clients show. The constructor places Ann at the origin and
 * Ben six units from her along Z, and gives Ann a bow and a spear; tests that need another
 * character bring in Eve through Join. Positions and items are set on the server, whereas actions
 * go through a visitor's input, so tests wait in between for messages to travel. Damage is judged
 * by the server's health value.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>Tests players of a whole match who shoot at each other.</summary>
public sealed class WeaponTests : IDisposable
{
    /// <summary>
    /// These slots hold for Ann. They differ by character: an elephant has its spear in the second
    /// slot and a lion in the first, so tests with several characters look the slot up or name it
    /// themselves.
    /// </summary>
    private const InventorySlotType Bow = InventorySlotType.FirstWeapon;
    private const InventorySlotType Bomb = InventorySlotType.SecondWeapon;
    private const InventorySlotType Spear = InventorySlotType.ThirdWeapon;

    /// <summary>
    /// The test framework creates the class anew for each case, so cases share no match, and
    /// Dispose ends the one that belongs to the case.
    /// </summary>
    private readonly OpenMatch _match = OpenMatch.Dedicated();
    private readonly Visitor _ann;
    private readonly Visitor _ben;

    public WeaponTests()
    {
        _ann = _match.Join("Ann");
        _ben = _match.Join("Ben");
        _match.ServerSide.Run(static () =>
        {
            // The bots go to a far corner, where they are out of range and cannot be taken for the
            // nearest target.
            foreach (var bot in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
                bot.GetComponent<MovementController>()!.SyncWarp(new Vector3(-28, 0, 28));
        });
        Place(_ann, Vector3.Zero);
        // Many distances below rest on this place: a direction of Vector2.UnitY from Ann leads
        // straight to Ben.
        Place(_ben, new Vector3(0, 0, 6));
        Give(_ann, SkillCategory.Bow);
        Give(_ann, SkillCategory.Spear);
        // Gives the clients time to learn of the new places and weapons before a test sends the
        // first input.
        _match.Wait(1);
    }

    [Theory]
    [InlineData(Bow)]
    [InlineData(Spear)]
    public void A_tap_hits_who_is_near_on_all_sides(InventorySlotType weapon)
    {
        var before = HealthOf(_ben, _match.ServerSide);
        _ann.Do(input => input.AutoAimInput(weapon));
        // Looks up to 20 times, 0.05 seconds apart, until the shot shows on Ben's screen. A single
        // look could come too early or after the shot has ended.
        Assert.Contains(Enumerable.Range(0, 20), _ =>
        {
            _match.Wait(0.05);
            return CountShots(_ben.Side) > 0;
        });
        _match.Wait(4);
        // The upper bound demands at least one point of damage, the lower one that Ben survives,
        // since a dead player would spoil the comparisons that follow.
        Assert.InRange(HealthOf(_ben, _match.ServerSide), 1, before - 1);
        Assert.Equal(HealthOf(_ben, _match.ServerSide), HealthOf(_ben, _ann.Side));
        Assert.Equal(HealthOf(_ben, _match.ServerSide), HealthOf(_ben, _ben.Side));
        // After four seconds the shot must be gone on the server and on both clients, not just
        // hidden where it hit.
        Assert.All([_match.ServerSide, _ann.Side, _ben.Side], static side => Assert.Equal(0, CountShots(side)));
    }

    /// <summary>The shot flies in the open, or towards a wall that begins four units away.</summary>
    [Theory]
    [InlineData("penguin", SkillCategory.Bow, 1, false)]
    [InlineData("penguin", SkillCategory.Bow, 1, true)]
    [InlineData("frog", SkillCategory.Bomb, 0.5f, false)]
    [InlineData("frog", SkillCategory.Bomb, 1, true)]
    [InlineData("elephant", SkillCategory.Bomb, 1, false)]
    [InlineData("elephant", SkillCategory.Bomb, 1, true)]
    [InlineData("owl", SkillCategory.Bow, 0.5f, true)]
    [InlineData("lion", SkillCategory.Spear, 1, false)]
    [InlineData("lion", SkillCategory.Spear, 1, true)]
    public void A_shot_ends_where_its_hint_did(string character, SkillCategory weapon, float push, bool hasWall)
    {
        var eve = Join("Eve", character, Vector3.Zero, weapon);
        // Eve takes Ann's place at the origin, so Ann moves out of the line of fire, which runs
        // along X.
        Place(_ann, new Vector3(0, 0, -9));
        // The server needs the wall to stop the shot and Eve's side needs it to shorten the hint;
        // with one of them missing, the two ends would differ.
        foreach (var side in (MatchSide[])[_match.ServerSide, eve.Side])
        {
            side.Run(() =>
            {
                var wall = new SceneObject("Wall") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle") };
                // The wall is 2 wide, so at x = 5 its near face is at 4. At 50 it is out of reach
                // and stands for open ground.
                wall.Transform.Position = new Vector3(hasWall ? 5 : 50, 0, 0);
                wall.AddComponent<BoxCollider>().Size = new Vector3(2, 4, 4);
            });
        }

        _match.Wait(0.5);
        var slot = _match.ServerSide.Run(() => Inventory(eve).GetSlotsWithCategory(weapon)[0]);
        // Aiming comes first so that the hint is drawn and can be measured; the shot below uses
        // the same push.
        eve.Do(input => input.AimInput(push * Vector2.UnitX, slot, isCancelling: false, canUse: true));
        _match.Wait(0.1);
        var expected = eve.Side.Run(() =>
        {
            // The hint ends in the middle of its circle if it has one, otherwise at the tip of its arrow.
            var shapes = Runtime.Current.Scenes.FindAll<GroundHint>();
            // A circle is recognised by its unscaled X and Z.
            var circle = shapes.FirstOrDefault(static shape => shape.Transform.LocalScale.X == 1 && shape.Transform.LocalScale.Z == 1);
            return circle.Exists() ? circle.Transform.Position.X : shapes.Max(static shape => shape.Bounds.Max.X);
        });
        eve.Do(input => input.ShootInput(push * Vector2.UnitX, slot, canceled: false));
        var farthest = 0f;
        for (var i = 0; i < 40; i++)
        {
            _match.Wait(0.05);
            // A player can carry a HitController too, and then counts only if it is Eve, as in a
            // lunge. Things more than a unit off the line are left out. Appending the previous
            // value keeps the maximum from falling and gives Max something to work on when no shot
            // is left.
            farthest = _match.ServerSide.Run(() => Runtime.Current.Scenes.FindAll<HitController>()
                .Where(shot => shot.GetComponent<PlayerController>() is not { } player || player.NetId == eve.Own!.NetId)
                .Where(static shot => MathF.Abs(shot.Transform.Position.Z) < 1)
                .Select(static shot => shot.Transform.Position.X).Append(farthest).Max());
        }

        // The shot disappears in the tick in which it arrives, so its last seen place is a little nearer.
        Assert.InRange(farthest, expected - 1.4f, expected + 0.4f);
        // Guards against a hint and a shot that agree on a wrong place. With a wall the hint must
        // end at its face at 4, give or take 0.1, except for the owl, whose arrows come down from
        // above.
        Assert.InRange(expected, 1.5f, hasWall && character != "owl" ? 4.1f : 14);
        eve.Do(input => input.AddStopAimingInput(slot, cancelled: false));
        _match.Wait(0.5);
        // The renderers may stay after the aim has stopped, but none may still hold a shape on the
        // ground.
        Assert.All(eve.Side.Run(static () => Runtime.Current.Scenes.FindAll<SkillHintRenderer>()), static shown => Assert.DoesNotContain(shown.GetComponentsInChildren<GroundHint>(), static _ => true));
    }

    [Fact]
    public void The_hint_of_a_used_skill_stays_where_it_was_used()
    {
        _ann.Do(static input => input.AimInput(Vector2.UnitX, Bow, isCancelling: false, canUse: true));
        _match.Wait(0.1);
        var hints = _ann.Side.Run(() => _ann.Own!.GetComponent<SkillHintController>()!);
        _ann.Side.Run(() =>
        {
            // The frozen hint has to survive the plain HideAllHints that follows; only the call
            // with forceHide further down may remove it.
            hints.ShowUsedAbilitySystemHint(abilityGraphId: -1, freezeHintPosition: true, showFullHint: true);
            hints.HideAllHints();
        });
        _match.Wait(0.1);
        var place = Assert.Single(Shapes());

        _ann.Run(0, -1);
        _match.Wait(1);
        // Shows that Ann has really walked off, without which an unchanged hint would prove
        // nothing.
        Assert.True(_ann.Seen["Ann"].Z < -2);
        Assert.Equal(place, Assert.Single(Shapes()));

        _ann.Side.Run(() => hints.HideAllHints(forceHide: true));
        _match.Wait(0.1);
        Assert.Empty(Shapes());

        // Returns positions, not shapes, so that a place noted earlier can be compared after Ann
        // has moved.
        List<Vector3> Shapes() => _ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<SkillHintRenderer>()
            .SelectMany(static shown => shown.GetComponentsInChildren<GroundHint>()).Select(static shape => shape.Transform.Position).ToList());
    }

    /// <summary>The stick's deflection sets the distance. The bomb's radius is 3.4 units.</summary>
    [Theory]
    [InlineData(0.6f, true)]
    [InlineData(0.1f, false)]
    public void A_bomb_hurts_who_is_still_there_when_it_goes_off(float push, bool hurts)
    {
        Give(_ann, SkillCategory.Bomb);
        _match.Wait(0.5);
        var before = HealthOf(_ben, _match.ServerSide);
        // Ben is 6 units away and the radius is 3.4, so the bomb must land roughly 2.6 to 9.4
        // units from Ann to hurt him. A push of 0.6 gets there and one of 0.1 falls short.
        _ann.Do(input => input.ShootInput(push * Vector2.UnitY, Bomb, canceled: false));
        _match.Wait(1);
        // After one second the bomb must not have gone off yet; the harm may come only in the two
        // seconds that follow.
        Assert.Equal(before, HealthOf(_ben, _match.ServerSide));

        _match.Wait(2);
        Assert.Equal(hurts, HealthOf(_ben, _match.ServerSide) < before);
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(6, false)]
    public void A_swing_all_around_hurts_who_stands_near(float distance, bool hurts)
    {
        // Eve stands on the line between Ann and Ben at the given distance from Ben: 3 puts her at
        // z = 3, and 6 puts her at the origin.
        var eve = Join("Eve", "elephant", new Vector3(0, 0, 6 - distance), SkillCategory.Spear);
        var before = HealthOf(_ben, _match.ServerSide);
        // Aimed away from Ben on purpose, so that he can be hurt only if the swing reaches behind
        // her as well.
        eve.Do(static input => input.ShootInput(-Vector2.UnitY, InventorySlotType.SecondWeapon, canceled: false));
        _match.Wait(1);
        Assert.Equal(hurts, HealthOf(_ben, _match.ServerSide) < before);
    }

    /// <summary>Ben stands six units away; a bomb that rolls goes twice as far.</summary>
    [Theory]
    [InlineData("elephant", SkillCategory.Bomb, 1, true)]
    [InlineData("elephant", SkillCategory.Bomb, -1, false)]
    [InlineData("owl", SkillCategory.Bow, 0.4f, true)]
    [InlineData("owl", SkillCategory.Bow, -0.4f, false)]
    public void What_rolls_or_rains_hurts_where_it_ends(string character, SkillCategory weapon, float push, bool hurts)
    {
        var eve = Join("Eve", character, new Vector3(6, 0, 6), weapon);
        var before = HealthOf(_ben, _match.ServerSide);
        // Ben is on Eve's left along X, hence the minus sign: a push of 1 becomes -1 and goes to
        // him, and a push of -1 goes the other way.
        eve.Do(input => input.ShootInput(-push * Vector2.UnitX, InventorySlotType.FirstWeapon, canceled: false));
        _match.Wait(3);
        Assert.Equal(hurts, HealthOf(_ben, _match.ServerSide) < before);
    }

    /// <summary>
    /// Only the server finds out that these attacks strike something. The signpost stands beside the middle of the spears' last wave. For the
    /// owl it is wide, because a spear that is not focused lands anywhere in a circle.
    /// </summary>
    [Theory]
    [InlineData("crocodile", SkillCategory.Spear, 1, 5.7f, 2.2f, 0.2f)]
    [InlineData("owl", SkillCategory.Spear, 0.5f, 6.5f, 0, 4)]
    [InlineData("frog", SkillCategory.Bomb, 0.5f, 5, 0, 0.2f)]
    public void Things_that_an_attack_strikes_react_on_the_screens_of_all_players(string character, SkillCategory weapon, float push, float ahead, float aside, float width)
    {
        var eve = Join("Eve", character, Vector3.Zero, weapon);
        Place(_ann, new Vector3(0, 0, -9));
        // The signs stand on the two clients and not on the server, so they can react only to what
        // the clients are told or see. ToArray is needed because Select is lazy: without it, the
        // signs would not be there when the attack starts.
        var signs = ((MatchSide[])[eve.Side, _ben.Side]).Select(side => side.Run(() =>
        {
            var sign = new SceneObject("Signpost") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle") };
            // The attack runs along X, so ahead is the distance from Eve and aside the offset from
            // its line.
            sign.Transform.Position = new Vector3(ahead, 0, aside);
            sign.AddComponent<BoxCollider>().Size = new Vector3(width, 4, width);
            return sign.AddComponent<Signpost>();
        })).ToArray();
        var slot = _match.ServerSide.Run(() => Inventory(eve).GetSlotsWithCategory(weapon)[0]);
        eve.Do(input => input.ShootInput(push * Vector2.UnitX, slot, canceled: false));
        _match.Wait(3);
        Assert.All(signs, static sign => Assert.True(sign.WasStruck));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(-1, false)]
    public void A_lunge_carries_the_player_to_whom_it_hits(int ahead, bool hurts)
    {
        // Eve starts at z = 2, which leaves 4 units between her and Ben.
        var eve = Join("Eve", "lion", new Vector3(0, 0, 2), SkillCategory.Spear);
        var before = HealthOf(_ben, _match.ServerSide);
        eve.Do(input => input.ShootInput(ahead * Vector2.UnitY, InventorySlotType.FirstWeapon, canceled: false));
        _match.Wait(2);
        Assert.Equal(hurts, HealthOf(_ben, _match.ServerSide) < before);
        // Multiplying by ahead turns the way into a positive number for both directions: from 2 to
        // -1 with ahead = -1 gives 3. A lunge must therefore also move her when it hits nobody.
        Assert.InRange(ahead * (eve.Seen["Eve"].Z - 2), 0.5f, 6);

        var place = eve.Seen["Eve"].X;
        // Running sideways afterwards shows that the lunge has given control back to the player.
        eve.Run(1, 0);
        _match.Wait(1);
        Assert.True(eve.Seen["Eve"].X > place + 2);
    }

    [Fact]
    public void Who_aims_too_long_throws_all_the_same()
    {
        var eve = Join("Eve", "cat", new Vector3(6, 0, 6), SkillCategory.Bow);
        var before = HealthOf(_ben, _match.ServerSide);
        // The loop lasts 3 seconds, of which Eve aims for the first 45 steps, or 2.25 seconds. No
        // shoot input is ever sent, so the damage must come from the throw that long aiming sets
        // off.
        for (var i = 0; i < 60; i++)
        {
            if (i < 45)
                eve.Do(static input => input.AddDynamicAimInput(new Vector2(-0.4f, 0), InventorySlotType.FirstWeapon, canceled: false, isDragging: true));

            _match.Wait(0.05);
        }

        _match.Wait(1);
        Assert.True(HealthOf(_ben, _match.ServerSide) < before);
    }

    [Fact]
    public void A_vest_protects_and_a_trap_bites_an_opponent_but_not_its_owner()
    {
        Give(_ben, SkillCategory.Consumable, SkillSubCategory.BulletProof);
        Give(_ann, SkillCategory.Consumable, SkillSubCategory.Trap);
        Place(_ben, new Vector3(0, 0, 6));
        _match.Wait(0.5);
        _ben.Do(static input => input.UseConsumableInput(InventorySlotType.FirstConsumable, Vector2.Zero));
        _ann.Do(static input => input.UseConsumableInput(InventorySlotType.FirstConsumable, Vector2.Zero));
        _match.Wait(2);
        // Noted after the vest is on and before the trap bites, so that the later value can be
        // compared with it.
        var shield = Shield();
        Assert.True(shield > 0);
        // The vest is used up by putting it on and leaves its slot empty.
        Assert.False(Inventory(_ben).HasSkillInSlot(InventorySlotType.FirstConsumable));
        // Ann has stood on her own trap for two seconds and it is still there, so it has not
        // closed on her. Ben can see it from six units away.
        Assert.Single(_ben.Side.Run(static () => Runtime.Current.Scenes.FindAll<TrapController>()));

        // Half a unit from the origin, where Ann has laid the trap, and so close enough to spring
        // it.
        Place(_ben, new Vector3(0.5f, 0, 0));
        _match.Wait(4);
        // The bite comes off the shield, which is why this test looks at the shield and not at
        // health.
        Assert.True(Shield() < shield);
        Assert.Empty(_ben.Side.Run(static () => Runtime.Current.Scenes.FindAll<TrapController>()));

        int Shield() => _match.ServerSide.Run(() => _match.ServerSide.Find(_ben.Own!).GetComponent<HealthController>()!.CurrentShield);
    }

    [Fact]
    public void A_trap_lies_hidden_from_who_is_far_away_until_somebody_steps_on_it()
    {
        Give(_ann, SkillCategory.Consumable, SkillSubCategory.Trap);
        // At 14 units Ben must not have the trap in his scene at all, whereas at six he sees it in
        // the test above.
        Place(_ben, new Vector3(0, 0, 14));
        _match.Wait(0.5);
        _ann.Do(static input => input.UseConsumableInput(InventorySlotType.FirstConsumable, Vector2.Zero));
        _match.Wait(2);
        Assert.Equal((1, 0), (CountTraps(_ann), CountTraps(_ben)));

        // Springs the trap directly, so Ben stays far away and the change in what he sees comes
        // from the activation alone.
        _match.ServerSide.Run(static () => Runtime.Current.Scenes.FindAll<TrapController>().Single().ActivateTrap());
        _match.Wait(0.3);
        Assert.Equal(1, CountTraps(_ben));

        static int CountTraps(Visitor visitor) => visitor.Side.Run(static () => Runtime.Current.Scenes.FindAll<TrapController>().Length);
    }

    [Fact]
    public void A_med_kit_heals_the_hurt_and_is_gone()
    {
        Give(_ben, SkillCategory.MedKit);
        _match.Wait(0.5);
        _ben.Do(static input => input.UsePotionInput(InventorySlotType.FirstMedKit));
        _match.Wait(0.5);
        // At full health the kit must refuse to work and stay in its slot, or it would be wasted.
        Assert.True(Inventory(_ben).HasSkillInSlot(InventorySlotType.FirstMedKit));

        // Ben has to be hurt before the second try; his health is noted after the hit and has to
        // be higher once the kit is used.
        _ann.Do(static input => input.AutoAimInput(Spear));
        _match.Wait(2);
        var hurt = HealthOf(_ben, _match.ServerSide);
        _ben.Do(static input => input.UsePotionInput(InventorySlotType.FirstMedKit));
        _match.Wait(0.5);
        Assert.True(HealthOf(_ben, _match.ServerSide) > hurt);
        Assert.False(Inventory(_ben).HasSkillInSlot(InventorySlotType.FirstMedKit));
    }

    [Fact]
    public void A_shot_past_someone_and_one_from_too_far_away_hurt_nobody()
    {
        var before = HealthOf(_ben, _match.ServerSide);
        // Ben stands along Z, so a spear along X passes him by. The second spear is aimed straight
        // at him, but from 30 units away.
        _ann.Do(input => input.ShootInput(Vector2.UnitX, Spear, canceled: false));
        _match.Wait(5);
        Place(_ben, new Vector3(0, 0, 30));
        _match.Wait(1);
        _ann.Do(input => input.ShootInput(Vector2.UnitY, Spear, canceled: false));
        _match.Wait(3);
        Assert.Equal(before, HealthOf(_ben, _match.ServerSide));
    }

    [Fact]
    public void A_shot_hits_who_stood_there_as_its_shooter_saw_it()
    {
        var before = HealthOf(_ben, _match.ServerSide);
        // Tells the server that Ann sees the others 7 ticks late, so it has to judge her hits by
        // where they stood that long ago.
        _ann.Side.Run(() => _ann.Own!.GetComponent<PlayerLatencyController>()!.CmdRefreshLatency(lerpTicks: 7, latencyTicks: 0));
        _ann.Do(input => input.ShootInput(Vector2.UnitY, Bow, canceled: false));
        // Looks every 0.02 seconds, finer than elsewhere, because Ben has to be moved soon after
        // the arrow appears and before it arrives.
        Assert.Contains(Enumerable.Range(0, 100), _ =>
        {
            _match.Wait(0.02);
            return CountShots(_match.ServerSide) > 0;
        });

        // The arrow has nearly reached Ben, and its shooter does not see yet that he has moved.
        Place(_ben, new Vector3(8, 0, 6));
        _match.Wait(1);
        // By then Ben stands 8 units to the side of the arrow's path, so the damage can come only
        // from his earlier place.
        Assert.InRange(HealthOf(_ben, _match.ServerSide), 1, before - 1);
    }

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// The character has to be entered under the name before the visitor joins. The wait at the end
    /// lets the new client learn its place and weapon, so callers can send input at once.
    /// </summary>
    private Visitor Join(string name, string character, Vector3 place, SkillCategory weapon)
    {
        _match.Characters[name] = character;
        var visitor = _match.Join(name);
        Place(visitor, place);
        Give(visitor, weapon);
        _match.Wait(0.5);
        return visitor;
    }

    private static int CountShots(MatchSide side) => side.Run(static () => Runtime.Current.Scenes.FindAll<ProjectileController>().Length);

    /// <summary>
    /// Find turns the player's own object into the copy that belongs to the given side, so the same
    /// player can be compared across server and clients.
    /// </summary>
    private static int HealthOf(Visitor player, MatchSide side) =>
        side.Run(() => side.Find(player.Own!).GetComponent<HealthController>()!.CurrentHealth);

    /// <summary>
    /// Moves the server's copy, and the clients learn of it later; callers wait before they rely on
    /// the new place there.
    /// </summary>
    private void Place(Visitor player, Vector3 place) =>
        _match.ServerSide.Run(() => _match.ServerSide.Find(player.Own!).GetComponent<MovementController>()!.SyncWarp(place));

    /// <summary>
    /// Takes the first skill of the category, and of the given kind unless that is null. Weapons
    /// get the Uncommon profile and other items the one for None. The assertion stops a test at
    /// once if the item finds no room.
    /// </summary>
    private void Give(Visitor player, SkillCategory category, SkillSubCategory? kind = null) => _match.ServerSide.Run(() =>
    {
        var skill = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(skill => skill.Category == category && (kind == null || skill.SubCategory == kind))!;
        Assert.True(Inventory(player).AddSkill(skill.GetSkillProfile(category.IsWeaponSkill() ? SkillRarity.Uncommon : SkillRarity.None)!, out _));
    });

    /// <summary>
    /// Reads the server's inventory, which decides what a player holds, and not the copy on his own
    /// client.
    /// </summary>
    private GameInventoryController Inventory(Visitor player) => _match.ServerSide.Find(player.Own!).GetComponent<GameInventoryController>()!;

    private sealed class Signpost : Component, IHit, IOrnament
    {
        public bool WasStruck { get; private set; }

        /// <summary>
        /// Stays true after the first hit, so a test can look at it long after the attack is over.
        /// </summary>
        public void OnReceiveHit(HitData hit) => WasStruck = true;
    }
}
