using System.Globalization;
using System.Numerics;
using Engine.Navigation;
using Engine.Network;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests;
using Game.Match.Tests.Simulation;
using Game.Match.Weapons;
using Game.Platform.Collections;
using Game.Screens.Characters;
using Protos;

namespace Game.Screens.Tests.Characters;

/// <summary>Compares the cards of all animals with one match, in which each of them attacks a fox of the same level.</summary>
public sealed class StatedNumbersTests : ScreenTest
{
    private const int Level = 5;
    private const int LongestFlight = 70;

    /// <summary>The ticks for which specials are watched. What lasts longer must still last then.</summary>
    private const int LongestSpecial = 170;

    /// <summary>The distance between two pairs, out of reach of the others' attacks.</summary>
    private const float Apart = 40;

    [Fact]
    public void Weapons_and_specials_do_what_their_cards_say()
    {
        using var match = new MatchWorld(clients: 0);
        var pairs = Prepare(match);
        var faults = new List<string>();
        var (onGround, inWater) = Swim(match, pairs);
        foreach (var (pair, ground, water) in pairs.Zip(onGround, inWater))
        {
            // The penguin always slides in water.
            if (pair.Card.Id != "penguin" && pair.Card.Speed!.Text != $"{ground}+{water}")
                faults.Add($"{pair.Card.Id}: speed {pair.Card.Speed!.Text} on the card, {ground}+{water} in the match");
        }

        faults.AddRange(from pair in pairs
                        let damage = pair.Card.Damage!
                        let all = damage.Lines.Sum(static line => int.Parse(line.Value, NumberStyles.Number, CultureInfo.InvariantCulture) * (line.Unit.Length > 0 ? int.Parse(line.Unit[1..], CultureInfo.InvariantCulture) : 1))
                        where damage.Value != all
                        select $"{pair.Card.Id}: damage {damage.Value} on the card, {all} by its weapons");

        // On the ground, the ladybug hits harder than its card says.
        match.Server.Run(() => pairs.Find(static pair => pair.Card.Id == "ladybug")!.UseSpecial(Vector2.UnitX));
        match.Ticks(10);
        foreach (var (weapon, slot) in ((InventorySlotType[])[InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon]).Index())
        {
            Shoot(match, pairs, slot);
            foreach (var pair in pairs)
            {
                var (title, line) = (pair.Card.Weapons[weapon].Title, pair.Card.Damage!.Lines[weapon]);
                faults.AddRange(pair.FindFault(title, line.Value));

                // Most shots of a burst miss. An arrow rain is one shot that hits again and again.
                var shots = pair.Animal.GetComponent<ShotCounter>()!.Shots;
                if (line.Unit != (shots > 1 ? $"×{shots}" : "") && line.Unit != $"×{pair.Count(line.Value)}")
                    faults.Add($"{pair.Card.Id}, {title}: {line.Unit} on the card, {shots} shots and {pair.Count(line.Value)} hits in the match");
            }
        }

        // The panda eats bushes.
        match.Server.Run(static () => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(512, 1, static _ => new BiomeTuple(BiomeType.BushDefault, 1)));

        // Some specials strike far ahead, and others close by. Some end early when they strike.
        pairs.ForEach(static pair => pair.Hits.Clear());
        UseSpecials(match, pairs, distance: 2.5f, push: 1);
        UseSpecials(match, pairs, distance: 1.2f, push: 0.1f);
        UseSpecials(match, pairs, distance: -9, push: 1);
        foreach (var pair in pairs)
        {
            if (Read(pair, "attribute_damage") is { } damage)
                faults.AddRange(pair.FindFault("special", damage));

            if (Read(pair, "attribute_duration") is { } duration && !pair.Lasts(ToTicks(duration)))
                faults.Add($"{pair.Card.Id}, special: {duration} on the card, {string.Join(' ', pair.Changes)} ticks in the match");

            // A peacock in good health is ready sooner than its card says.
            if (Read(pair, "attribute_cooldown") is { } cooldown && pair.Card.Id != "peacock" && !pair.Cooldowns.Any(ticks => Math.Abs(ticks - ToTicks(cooldown)) <= 5))
                faults.Add($"{pair.Card.Id}, special: ready after {cooldown} on the card, after {string.Join(' ', pair.Cooldowns)} ticks in the match");
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static int ToTicks(string seconds) => GameCore.ToTicks((int)(1000 * float.Parse(seconds.TrimEnd('s'), CultureInfo.InvariantCulture)));

    /// <summary>A value on the card of the animal's special; null if the card does not have it.</summary>
    private static string? Read(Pair pair, string key) => pair.Card.Skills[0].Lines.FirstOrDefault(line => line.Name == Localize(key))?.Value;

    /// <summary>Spawns all animals as they leave the account, each with a fox.</summary>
    private List<Pair> Prepare(MatchWorld match)
    {
        match.Register("MovementSync");
        match.Register("FoxController");
        match.Spawn<MovementSyncController>("MovementSync");
        foreach (var spawned in match.Server.Run(static () => Classes.With<SpawnedAttribute>().Select(static spawned => spawned.Template).ToArray()))
            match.Register(spawned);

        match.Server.Run(() =>
        {
            var characters = GameCore.Config.Find<CharactersConfigObject>()!;
            characters.Setup([]);
            foreach (var creature in characters.NpcObjects.Where(static creature => creature.ControllerTemplate.Exists()))
                match.Register(creature.ControllerTemplate!.Name);

            var ground = new NavigationMeshBuilder();
            ground.AddGround(new Vector2(-4 * Apart, -4 * Apart), new Vector2(4 * Apart, 4 * Apart));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
            var referee = new SceneObject("Referee").AddComponent<Whistle>();
            referee.At = MatchState.Running;
            match.Server.Core.RefereeHolder.MatchReferee = referee;
        });
        var pairs = new List<Pair>();
        foreach (var animal in Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects)
        {
            var place = Apart * new Vector3(pairs.Count % 7 - 3, 0, pairs.Count / 7 - 3);
            var template = animal.ControllerTemplate!.Name;
            match.Register(template);
            pairs.Add(new Pair(new ShownCharacter(animal.Key), Join(match, template, place, Raise(animal.Key)), Join(match, "FoxController", place), place));
        }

        match.Ticks(10);
        match.Server.Run(() => pairs.ForEach(static pair =>
        {
            pair.Animal.AddComponent<ShotCounter>();
            pair.Fox.GetComponent<HealthController>()!.OnTookDamage += (damage, _, _) => pair.Hits.Add(CharacterObject.GetShownHealth(damage, Level));
        }));
        return pairs;
    }

    /// <summary>The upgrades that a match hears of when the account has raised the animal to the level.</summary>
    private ProfileCharacterUpgrade Raise(string animal)
    {
        var profile = new GetPlayerProfileAnswer();
        CharacterRules.Earn(Account, animal, 0);
        UpgradeRules.Raise(Account, animal, Level + 1, 0, new Luck());
        CharacterRules.Select(Account, animal);
        MatchProfileRules.Describe(Account, profile, new DataGameMode());
        return profile.CharacterUpgrade;
    }

    private static PlayerController Join(MatchWorld match, string template, Vector3 place, ProfileCharacterUpgrade? upgrade = null)
    {
        var player = match.Spawn<PlayerController>(template, position: place);
        match.Server.Run(() =>
        {
            GameCore.TeamManager!.AddPlayer($"{player.NetId}", player.NetId);
            player.SetupProfile(new PlayerProfile("Ann", $"{player.NetId}", "cat", characterLevel: Level, characterUpgrade: upgrade));
            player.GetComponent<GameInventoryController>()!.RebuildUpgradeCategoryCache();
        });
        return player;
    }

    /// <summary>The speeds of all animals on the ground and in water.</summary>
    private static (List<int> OnGround, List<int> InWater) Swim(MatchWorld match, List<Pair> pairs)
    {
        var lake = match.Server.Run(static () => new SceneObject("Lake").AddComponent<LakeController>());
        var onGround = Measure(static movement => movement.ResetSpeed(0));
        var inWater = Measure(movement => lake.OnBiomeEnter(movement.SceneObject));
        Measure(movement => lake.OnBiomeExit(movement.SceneObject));
        return (onGround, inWater);

        List<int> Measure(Action<MovementController> change)
        {
            match.Server.Run(() => pairs.ForEach(pair => change(pair.Animal.GetComponent<MovementController>()!)));
            match.Ticks(15);
            return match.Server.Run(() => pairs.ConvertAll(static pair => (int)MathF.Round(10 * pair.Animal.GetComponent<MovementController>()!.Speed)));
        }
    }

    private static void Shoot(MatchWorld match, List<Pair> pairs, InventorySlotType slot)
    {
        const float Distance = 2.5f;
        match.Server.Run(() => pairs.ForEach(pair =>
        {
            pair.Hits.Clear();
            pair.Animal.GetComponent<ShotCounter>()!.Shots = 0;
            pair.Face(Distance);
            var inventory = pair.Animal.GetComponent<GameInventoryController>()!;
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Unique)!, out _);
        }));
        match.Ticks(5);

        // An animal may be busy with an attack that it makes by itself.
        var waiting = pairs.ToList();
        match.Ticks(LongestFlight, () => match.Server.Run(() => waiting.RemoveAll(pair => pair.Shoot(slot, Distance))));
        Assert.Empty(waiting);
    }

    private static void UseSpecials(MatchWorld match, List<Pair> pairs, float distance, float push)
    {
        match.Server.Run(() => pairs.ForEach(pair => pair.Face(distance)));
        match.Ticks(30);
        match.Server.Run(() => pairs.ForEach(pair => pair.UseSpecial(push * Vector2.UnitX)));
        for (var tick = 0; tick < LongestSpecial; tick++)
        {
            match.Server.Run(() =>
            {
                var objects = Runtime.Current.Scenes.FindAll<NetworkIdentity>();
                pairs.ForEach(pair => pair.Watch(tick, objects));
            });
            match.Ticks(1);
        }
    }

    /// <summary>A fixed seed. Chance decides only about items here.</summary>
    private sealed class Luck() : Random(5);

    private sealed class ShotCounter : Behaviour, IShootable
    {
        public int Shots { get; set; }

        public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => Shots++;
    }

    /// <summary>An animal and its fox on the server.</summary>
    private sealed record Pair(ShownCharacter Card, PlayerController Animal, PlayerController Fox, Vector3 Place)
    {
        private string _state = "";
        private Vector3 _place;
        private int _start;
        private int _useEnd;

        /// <summary>The damage that players saw above the fox.</summary>
        public List<int> Hits { get; } = [];

        /// <summary>The ticks after the start of the special in which something began or ended.</summary>
        public List<int> Changes { get; } = [];

        /// <summary>The ticks until the special is ready again: since its start, or since its end for specials that block themselves as long as they last.</summary>
        public HashSet<int> Cooldowns { get; } = [];

        /// <summary>The number of hits with the damage on the card. Levels of weapons and animals differ a little, so both numbers may be rounded differently.</summary>
        public int Count(string damage) => Hits.Count(hit => Math.Abs(hit - int.Parse(damage, NumberStyles.Number, CultureInfo.InvariantCulture)) <= 1);

        public IEnumerable<string> FindFault(string attack, string damage) =>
            Count(damage) > 0 ? [] : [$"{Card.Id}, {attack}: {damage} damage on the card, {string.Join(' ', Hits.Distinct())} in the match"];

        /// <summary>Whether something has lasted for so many ticks.</summary>
        public bool Lasts(int ticks) => ticks > LongestSpecial ? Changes.Count > 0 : Changes.Any(start => Changes.Any(end => end > start && Math.Abs(end - start - ticks) <= Math.Min(2, ticks / 7)));

        /// <summary>Places both opposite each other, and heals them. The animal was hurt last, so that no talent makes its next hit critical.</summary>
        public void Face(float distance)
        {
            foreach (var (player, at) in ((PlayerController, Vector3)[])[(Animal, Place), (Fox, Place + distance * Vector3.UnitX)])
            {
                player.GetComponent<HealthController>()!.Heal(100_000, ChangeHealthOrigin.HealingPool, force: true);
                player.GetComponent<MovementController>()!.SyncWarp(at);
            }

            Animal.GetComponent<HealthController>()!.TakeDamage(1, null, ChangeHealthOrigin.Unknown, bypassInvincibility: true, isCritical: false);
            Animal.GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special);
            _start = Changes.Count == 0 ? 0 : Changes[^1] + 2 * LongestSpecial;
        }

        public bool Shoot(InventorySlotType slot, float distance)
        {
            var (inputs, skill) = (Animal.GetComponent<GameInputController>()!, Animal.GetComponent<GameInventoryController>()!.GetSkillInSlot(slot)!);

            // Without a long aim, the throw would land anywhere in a large circle.
            if (skill.SkillAimType == SkillAimType.DynamicRadius)
                Animal.AddComponent<AimDynamicController>().Setup(inputs, skill, GameCore.Tick - 1000, 1, Animal.GetComponent<MovementController>()!);

            if (Animal.GetComponent<GameInventoryController>()!.IsAimShootSkill(slot))
                return inputs.AddInput(new AimShootCancelGameInput(slot, Vector2.UnitX), sendToServer: true, serverValidation: false);

            var push = distance / skill.SkillData.Get<float>(NetworkDataType.Range);
            return inputs.AddInput(new ShootGameInput(slot, GameCore.Tick, 0, push * Vector2.UnitX), sendToServer: true, serverValidation: false);
        }

        public void UseSpecial(Vector2 direction) => Animal.GetComponent<GameInputController>()!.AddInput(
            new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, direction), sendToServer: true, serverValidation: false);

        public void Watch(int tick, IReadOnlyList<NetworkIdentity> objects)
        {
            var state = $"{objects.Count(found => Vector3.Distance(found.Transform.Position, Place) < Apart / 2)} {Describe(Animal)} {Describe(Fox)} {Animal.Transform.Position == _place}";
            _place = Animal.Transform.Position;
            var inventory = Animal.GetComponent<GameInventoryController>()!;
            if (tick == 0 || inventory.IsDynamicSkillInUse(inventory.GetSkillInSlot(InventorySlotType.Special)!) || Animal.GetComponent<ISustainedSkill>() is { IsActive: true })
                _useEnd = tick;
            else if (inventory.RemainingTimeToUseSkill(InventorySlotType.Special) is > 0 and var rest)
                Cooldowns.Add(tick + rest - _useEnd);

            if (tick == 0 || state != _state)
                Changes.Add(_start + tick);

            _state = state;
        }

        /// <summary>What specials change of a player: the components, the movement, the statuses, and who stands in the area.</summary>
        private static string Describe(PlayerController player)
        {
            var (movement, statuses) = (player.GetComponent<MovementController>()!, player.GetComponent<StatusSystem>()!);
            var active = Enumerable.Range(0, GameCore.Config.Find<StatusSystemConfig>()!.StatusExecutionOrder.Count).Where(statuses.HasBehaviourActive);
            var inside = player.GetComponent<AreaSkillController>()?.CollidersAffectedByArea.Count;
            return $"{player.GetComponents<Component>().Length} {movement.Speed} {movement.IsLocked} {player.SceneObject.Layer} {player.SceneObject.IsDodging} {string.Join(' ', active)}, {inside}";
        }
    }
}
