/*
 * Creates one guard at each guard place within Start and finishes at once, so the guards appear
 * together in one tick. Spawn builds the character, turns it into a bot, has Arm replace its
 * weapons, and only then hands it to the spawn controller. The looks come from a function that
 * remembers its earlier draws.
 */
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tutorials;
using Game.Platform.Sound;

namespace Game.Screens.Tutorials;

/// <summary>Spawns the guards on whom the player tries the weapons: one guard for each weapon, who carries the same.</summary>
public sealed partial class OnboardingSpawnGuardStep : OnboardingTutorialStep
{
    [Dependency] private static partial GameCore Core { get; }

    private const string GuardKey = "guard";
    private const int Score = 500;
    private const float FacingPlayer = 225;
    private const uint FirstLook = 2;
    private const uint SecondLook = 3;
    private const int MostOfOneLook = 3;

    [Field] private int _guardHealth = 600;

    /// <summary>The dust effect as the guards land.</summary>
    [Field, Presentation] private SceneObject? _dust;

    [Field, Presentation] private SoundEvent _thud;

    public override void Start()
    {
        base.Start();
        var weapons = Match.Inventory.UsableWeaponCategories;
        var looks = DrawLooks();
        // The place's index also picks the weapon, so there must be at least as many usable weapon
        // categories as guard places. The second guard, at index 1, carries the rare weapon.
        foreach (var (i, place) in Match.Places.GetPositions(OnboardingPosition.Type.Guard).Index())
            Spawn(place, weapons[i], i == 1 ? SkillRarity.Rare : SkillRarity.Uncommon, looks());

        Finished();
    }

    public override void FixedUpdate()
    {
    }

    /// <summary>Returns a function that draws one of two looks, and makes sure that both occur among three guards.</summary>
    private static Func<uint> DrawLooks()
    {
        // The returned function captures these counts, so one function must serve all guards of a
        // match for the rule to hold.
        var drawn = new Dictionary<uint, int> { [FirstLook] = 0, [SecondLook] = 0 };
        return () =>
        {
            var look = Runtime.Current.Random.Next(1000) % 2 == 0 ? FirstLook : SecondLook;
            drawn[look]++;
            // The counts hold what was drawn, not what was returned. If the first look is drawn
            // three times, its count reaches 3 on the third call, which returns the second look
            // instead; the guards then look like 2, 2, 3.
            return drawn[SecondLook] == MostOfOneLook ? FirstLook : drawn[FirstLook] == MostOfOneLook ? SecondLook : look;
        };
    }

    private void Spawn(OnboardingPositionController.PositionInfo place, SkillCategory weapon, SkillRarity rarity, uint look)
    {
        var id = $"BotId_{Runtime.Current.Random.Next(1_000_000_000)}";
        var character = GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(GuardKey, look)!;
        var guard = InstantiateCharacter(new PlayerProfile(character.NameKey, id, GuardKey, id, score: Score, skinId: look), place.Position);
        guard.Transform.Rotation = Rotation.Yaw(FacingPlayer);
        guard.GetComponent<HealthController>()!.ForceSetMaxHealth(_guardHealth);

        // Only one guard drops a med-kit, which is enough to learn its use.
        guard.GetComponent<DropOnDieController>()!.RemoveDropSkill(1, SkillCategory.MedKit);
        guard.GetComponent<MovementController>()!.AddKnockBackLock();
        var player = guard.GetComponent<PlayerController>()!;
        (player.IsBot, player.IsNpc) = (true, true);
        guard.AddComponent<OnboardingGuardBotController>();
        new BotControllerFactory(Core.CurrentRuleset.BotsConfigObject!).SetBotProfileConfig(guard, playerTrophies: 0, []);
        // Comes before the spawn, so that the guard enters the match with its final weapon.
        Arm(guard.GetComponent<GuardInventoryController>()!, weapon, rarity);
        ServerSpawnController.SpawnObject(guard);
        // Uses Show instead of Strike, so the camera does not shake when the guards land.
        Show(_dust, _thud, place.Position);
        // Guards are not added to the referee's players here, unlike the final opponent; the guard
        // manager follows their deaths instead.
        GameCore.MatchReferee!.GuardManager.RegisterGuardOnDiedCallback(guard);
    }

    private static void Arm(GuardInventoryController inventory, SkillCategory weapon, SkillRarity rarity)
    {
        // Clears the inventory first, so that the guard holds nothing but the weapon added below.
        inventory.RemoveAllSkills();
        inventory.ChangeBehaviour(weapon);
        inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon).GetSkillProfile(rarity)!, out _);
    }
}
