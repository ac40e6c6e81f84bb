/*
 * Plays matches, partly over a network with delay and loss, and checks that animals can pick up,
 * aim and fire the weapons of their three slots and that the other sides see it. FindFaults tests
 * one slot and yields a text for each fault, so a test can gather the faults of several slots
 * before it fails. Its callers differ in who watches: one has separate sides for shooter and
 * victim, the other only a host with a bot as victim. Onlooker components record what a side was
 * shown and are reset for each slot. The other two tests check which weapon is in the hand, and
 * where the shown body looks, after an attack.
 */
using System.Numerics;
using Engine.Network;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Weapons;

/// <summary>Animals pick up all their weapons, and aim and fire them at the same player.</summary>
public sealed class EveryWeaponTests
{
    /// <summary>
    /// The victim stands this far along positive Z, the direction in which FindFaults aims.
    /// </summary>
    private const float Distance = 3;
    /// <summary>
    /// Seconds to wait for the effect of one shot. They are counted down in steps of 0.1, about 40
    /// waits at the most.
    /// </summary>
    private const double LongestFlight = 4;
    /// <summary>
    /// Bounds the repeated shots: 15 rounds of 1 second to settle and up to 4 seconds of flight
    /// take about 75 seconds of match time.
    /// </summary>
    private const int MostShots = 15;
    private const double SecondsToLand = 5;
    private const double SecondsToTakeUp = 6;

    private static readonly InventorySlotType[] Slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    [Theory]
    [InlineData("frog", "lion", "cat", "elephant", "owl", "penguin", "crocodile", "rhino")]
    [InlineData("buffalo", "shark", "crab", "snake", "zebra", "rabbit", "wolf")]
    public void Every_weapon_hurts_who_is_near_and_all_sides_see_it(params string[] animals)
    {
        using var match = OpenMatch.Dedicated(animals: ["frog", .. animals]);
        match.Conditions = new NetworkConditions { Delay = 0.1, Loss = 0.05 };
        var ben = match.Join("Ben");
        match.PutOutFire();
        // This one sits on Ben's own copy of his player, so it records the hits that Ben himself
        // is shown. It serves for all the animals in turn.
        var struck = ben.Side.Run(() => ben.Own!.AddComponent<Onlooker>());
        var faults = new List<string>();
        foreach (var animal in animals)
        {
            // The visitor joins under the animal's name, so the entry for that name has to be
            // there before Join.
            match.Characters[animal] = animal;
            var shooter = match.Join(animal);
            match.Wait(SecondsToLand);
            // The bots are sent away again in each round, so that none of them gets between the
            // two players or is shot instead of Ben.
            match.ServerSide.Run(static () =>
            {
                foreach (var bot in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
                    Banish(bot);
            });
            PlaceBoth(match, shooter, match.ServerSide.Find(ben.Own!));
            match.Wait(1.5);
            // Each animal is a new player object, so Ben's copy of it needs an Onlooker of its
            // own.
            var onlooker = ben.Side.Run(() => ben.Side.Find(shooter.Own!).AddComponent<Onlooker>());
            // FindFaults is lazy: the match only moves on while AddRange reads the sequence, slot
            // after slot. It has to be read to its end here, before the shooter is banished and
            // leaves.
            faults.AddRange(Slots.SelectMany(slot => FindFaults(match, shooter, match.ServerSide.Find(ben.Own!), slot, onlooker, struck, [shooter.Side, ben.Side]).Select(fault => $"{animal}, {slot}: {fault}")));

            // The animal of the last player stays in the match, at a place where no shot hits it.
            match.ServerSide.Run(() => Banish(match.ServerSide.Find(shooter.Own!).SceneObject));
            match.Wait(0.5);
            shooter.Leave();
            match.Wait(0.5);
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Together, these animals have weapons of all styles.</summary>
    [Theory]
    [InlineData("frog")]
    [InlineData("elephant")]
    [InlineData("owl")]
    [InlineData("penguin")]
    [InlineData("crocodile")]
    [InlineData("lion")]
    public void Every_weapon_works_where_nobody_else_plays(string animal)
    {
        var (match, shooter) = OpenMatch.Hosted("Ann", character: animal);
        using var _ = match;
        match.PutOutFire();
        match.Wait(SecondsToLand);
        // All bots are banished, the first one too. PlaceBoth brings that one back as the victim,
        // and as nothing lifts its locks, it stands still there.
        var (victim, onlooker, struck) = match.ServerSide.Run(() =>
        {
            var bots = GameCore.MatchReferee!.PlayersCollection.BotsInGame;
            foreach (var bot in bots)
                Banish(bot);

            return (bots[0].GetComponent<PlayerController>()!, shooter.Own!.AddComponent<Onlooker>(), bots[0].AddComponent<Onlooker>());
        });
        // With another character, the slots below would test the weapons of the wrong animal.
        Assert.Equal(animal, shooter.Own!.Profile!.CharacterKey);
        // No other sides are passed, so the checks that compare sides hold at once. Both onlookers
        // sit on the host, which is the server as well.
        Assert.Empty(Slots.SelectMany(slot => FindFaults(match, shooter, victim, slot, onlooker, struck, []).Select(fault => $"{slot}: {fault}")));
    }

    /// <summary>A lunge locks the weapon that is in the hand, and the direction, until some time after its end.</summary>
    [Fact]
    public void A_host_sees_with_what_others_stab_and_shoot()
    {
        using var match = OpenMatch.Hosted("Ann").Match;
        match.WaitForStart();
        // Nobody plays this lion. The server gives it its weapons and inputs, and the host looks
        // on.
        var lion = match.ServerSide.Run(() => match.Referee.SpawnerServer!.SpawnDummy(new PlayerProfile("Leo", "Leo", "lion"), Vector3.Zero));
        match.Wait(0.5);
        var inventory = lion.GetComponent<GameInventoryController>()!;
        // The rows build on each other, as the same lion goes through all of them: a bow shot with
        // 3 seconds to finish, a thrust, and only 0.3 seconds later a bow shot the other way. That
        // last shot has to show the bow within 0.1 seconds, although the thrust came just before.
        foreach (var (slot, weapon, way, seconds) in ((InventorySlotType, string, int, double)[])[(InventorySlotType.ThirdWeapon, "Bow", 1, 3), (InventorySlotType.FirstWeapon, "Spear", 1, 0.3), (InventorySlotType.ThirdWeapon, "Bow", -1, 0.1)])
        {
            match.ServerSide.Run(() =>
            {
                inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Epic)!, out _);
                lion.GetComponent<GameInputController>()!.AddInput(new ShootGameInput(slot, GameCore.Tick, 0, way * Vector2.UnitY), sendToServer: true, serverValidation: false);
            });
            match.Wait(seconds);
            Assert.Contains(lion.GetComponentsInChildren<Renderer>(), part => part.Name == weapon);
        }

        // The last shot went towards negative Z, so the shown model must have turned round and not
        // still look along the thrust.
        Assert.Equal(-1, lion.GetComponentInChildren<CharacterRenderer>()!.CharacterModel.Forward.Z, 0.1f);
    }

    /// <summary>A burst goes on after the lure has begun.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void Whoever_was_lured_away_does_not_keep_looking_where_he_shot(bool shootsFirst, bool falls)
    {
        const InventorySlotType slot = InventorySlotType.SecondWeapon;
        var (match, ann) = OpenMatch.Hosted("Ann", "trio");
        using var _ = match;
        match.WaitForStart();
        var (inventory, shown) = (ann.Own!.GetComponent<GameInventoryController>()!, ann.Own.GetComponent<PlayerRendererController>()!);
        match.ServerSide.Run(() => inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Epic)!, out var _));
        match.Wait(0.5);
        // The flags give three courses: shot then lure, lure then shot, and shot, lure, death,
        // revival and a second shot. In each of them a shot backwards comes before the last check.
        if (shootsFirst)
            ShootBack();

        // The lock gets the ticks of one second, less than the two seconds that pass before the
        // last check.
        match.ServerSide.Run(() => ann.Own.GetComponent<MovementController>()!.LockMovement(LockOrigin.PheromoneEssence, GameConstants.TicksPerSecond, int.MaxValue));
        if (falls)
        {
            match.Kill([ann.Own.SceneObject]);
            match.Wait(1);
            match.ServerSide.Run(() => ann.Own.GetComponent<HealthController>()!.Revive(null));
            match.Wait(3);
        }

        if (falls || !shootsFirst)
            ShootBack();

        match.Wait(2);
        // 1 means that the shown model looks the same way as the player again.
        Assert.Equal(1, Facing(), 0.1f);

        void ShootBack()
        {
            // Shoots opposite to where the player faces. The check after it proves that the model
            // did turn, without which the last check would also pass if the shot had never turned
            // it.
            ann.Do(input => input.ShootInput(-ann.Own.Transform.Forward.ToVector2(), slot, canceled: false));
            match.Wait(0.2);
            Assert.Equal(-1, Facing(), 0.1f);
        }

        // The dot product of two unit vectors: 1 when the model looks where the player faces, -1
        // when it looks backwards.
        float Facing() => Vector3.Dot(ann.Own.Transform.Forward, shown.Character!.CharacterModel.Forward);
    }

    /// <summary>Lets a player pick up, aim and fire a weapon, as the controls do, and returns all faults.</summary>
    private static IEnumerable<string> FindFaults(OpenMatch match, Visitor shooter, PlayerController victim, InventorySlotType slot, Onlooker onlooker, Onlooker struck, MatchSide[] others)
    {
        PlaceBoth(match, shooter, victim);
        // The weapon is dropped at the origin, where PlaceBoth has just put the shooter, so he
        // takes it up by standing there. The victim is 3 units away.
        var weapon = match.ServerSide.Run(() =>
        {
            var skills = GameCore.Config.SkillsConfig;
            var weapon = skills.GetFirstSubCategorySkillObject(match.ServerSide.Find(shooter.Own!).GetComponent<GameInventoryController>()!.GetSupportedCategory(slot));
            var found = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(Vector3.Zero, Quaternion.Identity);
            found.SetSkillProfile(weapon.GetSkillProfile(SkillRarity.Epic)!, DropOrigin.Death, 0);
            ServerSpawnController.SpawnObject(found.SceneObject);
            return weapon.Category;
        });
        match.Wait(SecondsToTakeUp);
        // An empty slot gives null, which differs from the category and so counts as a fault. The
        // test goes on after it, as after the other faults.
        if (!((MatchSide[])[match.ServerSide, .. others]).All(side => side.Run(() => side.Find(shooter.Own!).GetComponent<GameInventoryController>()!.GetSkillInSlot(slot)?.Category == weapon)))
            yield return "not everybody knows that it was taken up";

        // Aims, shots and hits of the slot before would otherwise count for this one.
        onlooker.Forget();
        struck.Forget();
        // Six inputs 0.05 seconds apart hold the aim for 0.3 seconds, as a dragged control would.
        for (var i = 0; i < 6; i++)
        {
            shooter.Do(input => input.AimWeapon(Vector2.UnitY * 0.6f, slot, isCancelling: false));
            match.Wait(0.05);
        }

        if (!AreHintsShown(shooter.Side))
            yield return "no hint";
        if (others.Any(side => side != shooter.Side && AreHintsShown(side)))
            yield return "others see the hint";

        // The aim has to travel through the network to the onlooker's side, which may take longer
        // than the loop above.
        match.Wait(0.3);
        if (!onlooker.SawAim)
            yield return "others do not see the aim";

        // Lets go of the control with the cancel flag set, which must take the hint away.
        shooter.Do(input => input.FireWeapon(Vector2.UnitY, slot, isCancelled: true));
        match.Wait(0.5);
        if (AreHintsShown(shooter.Side))
            yield return "the hint stays";

        // Some throws land at random places, so several may be needed. Poison of the last weapon may hurt the victim, too.
        for (var shots = 0; shots < MostShots && (!onlooker.SawShot || !struck.SawHit || !IsHurt(match.ServerSide, victim)); shots++)
        {
            // Weapons may move the shooter or push the victim, so both are put back before each
            // shot. This also heals the victim, so a wound has to come after the last placing.
            PlaceBoth(match, shooter, victim);
            match.Wait(1);
            shooter.Do(input => input.AutoAimInput(slot));
            // Looks every 0.1 seconds and stops as soon as shot, hit and wound are all there, so
            // quick weapons don't use up the whole flight time.
            for (var left = LongestFlight; left > 0 && (!onlooker.SawShot || !struck.SawHit || !IsHurt(match.ServerSide, victim)); left -= 0.1)
                match.Wait(0.1);
        }

        // Read before the wait, in which a further change of health could replace it.
        var cause = match.ServerSide.Run(() => victim.GetComponent<HealthController>()!.LastChangeHealthOrigin);
        match.Wait(2);
        if (!onlooker.SawShot)
            yield return "others do not see the shot";
        if (!struck.SawHit)
            yield return "the victim does not see the hit";
        if (!IsHurt(match.ServerSide, victim))
            yield return "nobody was hurt";
        else if (cause.ToDeadlySkill() == SkillCategory.None)
            yield return $"nobody would learn what killed: {cause}";
        else if (!Agree(match, victim, others))
            yield return "the sides disagree";
    }

    /// <summary>
    /// A SkillHintRenderer alone does not count; it must have at least one GroundHint below it.
    /// </summary>
    private static bool AreHintsShown(MatchSide side) => side.Run(static () =>
        Runtime.Current.Scenes.FindAll<SkillHintRenderer>().Any(static shown => shown.GetComponentsInChildren<GroundHint>().Length > 0));

    /// <summary>Compares the victim's health on all sides. While poison works, messages with its changes may still be on their way.</summary>
    private static bool Agree(OpenMatch match, PlayerController player, MatchSide[] others)
    {
        // Tries five times, 0.15 seconds apart. The server's health is read anew each time,
        // because poison may have lowered it meanwhile. Without other sides, the first try
        // succeeds.
        for (var tries = 0; tries < 5; tries++)
        {
            var health = HealthOf(player, match.ServerSide);
            if (others.All(side => HealthOf(player, side) == health))
                return true;

            match.Wait(0.15);
        }

        return false;
    }

    /// <summary>
    /// Sends a player to a corner about 40 units from the origin, where the shooting takes place,
    /// and locks movement and inventory so that it neither returns nor shoots. Its callers run it
    /// on the server.
    /// </summary>
    private static void Banish(SceneObject player)
    {
        var movement = player.GetComponent<MovementController>()!;
        movement.SyncWarp(new Vector3(-28, 0, 28));
        movement.LockMovement(LockOrigin.Unknown, -1, int.MaxValue);
        player.GetComponent<GameInventoryController>()!.LockInventory(LockOrigin.Unknown, -1, int.MaxValue);
    }

    private static int HealthOf(PlayerController player, MatchSide side) => side.Run(() => side.Find(player).GetComponent<HealthController>()!.CurrentHealth);

    /// <summary>
    /// Only the current health is looked up through Find; the maximum is read from the given object
    /// itself. The player must therefore be that side's own copy, as the server's victim is for all
    /// callers.
    /// </summary>
    private static bool IsHurt(MatchSide side, PlayerController player) => HealthOf(player, side) < side.Run(() => player.GetComponent<HealthController>()!.MaxHealth);

    /// <summary>
    /// Puts the shooter at the origin and the victim, at full health, at (0, 0, 3). The shooter is
    /// looked up on the server, but the victim must already be the server's object.
    /// </summary>
    private static void PlaceBoth(OpenMatch match, Visitor shooter, PlayerController victim) => match.ServerSide.Run(() =>
    {
        match.ServerSide.Find(shooter.Own!).GetComponent<MovementController>()!.SyncWarp(Vector3.Zero);
        victim.GetComponent<HealthController>()!.HealPercent(100, ChangeHealthOrigin.HealConsumable, force: true);
        victim.GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, Distance));
    });
}
