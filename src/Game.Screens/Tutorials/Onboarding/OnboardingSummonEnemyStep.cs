/*
 * Brings in the last opponent after a configured delay and finishes as soon as it stands in the
 * arena. Spawn creates the character, attaches a bot controller, gives it its weapons, health and
 * speed, spawns it and adds it to the referee's players. A moment later Tame lowers the values of
 * its skills. That timer belongs to the match and not to the step, so it still runs after the step
 * has finished.
 */
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tutorials;
using Game.Platform.Sound;

namespace Game.Screens.Tutorials;

/// <summary>Spawns the strong animal that the player has to beat at the end.</summary>
public sealed partial class OnboardingSummonEnemyStep : OnboardingTutorialStep
{
    [Dependency] private static partial GameCore Core { get; }

    private const int Score = 500;
    private const float Speed = 2.5f;
    private const float SecondsToTune = 0.1f;

    [Field] private CharacterEnum _characterEnum;
    [Field] private int _characterHealth = 800;

    /// <summary>The delay in seconds.</summary>
    [Field] private float _delayToSpawn;

    /// <summary>The dust effect as the animal lands.</summary>
    [Field, Presentation] private SceneObject? _dust;

    [Field, Presentation] private SoundEvent _thud;

    public override void Start()
    {
        base.Start();
        After(_delayToSpawn, Spawn);
    }

    public override void FixedUpdate()
    {
    }

    private void Spawn()
    {
        var key = _characterEnum.ToCharacterId()!;
        var id = $"BotId_{Runtime.Current.Random.Next(1_000_000_000)}";
        var character = GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(key, 0)!;
        // The profile gets the translated name here, while the guards' profiles get the bare key.
        var name = Localize(character.NameKey);
        var place = Match.Places.GetPositions(OnboardingPosition.Type.Lion)[0];
        var enemy = InstantiateCharacter(new PlayerProfile(name, id, key, id, score: Score), place.Position);
        enemy.Transform.Rotation = place.Rotation;
        enemy.GetComponent<PlayerController>()!.IsBot = true;
        new BotControllerFactory(Core.CurrentRuleset.BotsConfigObject!).InjectBotController(enemy, playerTrophies: 0, []);
        var inventory = enemy.GetComponent<GameInventoryController>()!;
        // Unlike a guard, the opponent receives a weapon for each category that it can use.
        foreach (var weapon in inventory.UsableWeaponCategories)
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon).GetSkillProfile(SkillRarity.Uncommon)!, out _);

        // Replaces the animal's own maximum health with the configured one, before the spawn.
        enemy.GetComponent<HealthController>()!.ForceSetMaxHealth(_characterHealth);
        enemy.GetComponent<MovementController>()!.Speed = Speed;
        ServerSpawnController.SpawnObject(enemy);
        Strike(_dust, _thud, place.Position);
        // The inventory is passed on instead of being looked up again, so Tame must check that it
        // still exists when the timer runs out.
        After(SecondsToTune, () => Tame(inventory));
        // The ruler takes the first entry of the in-game players as the new player, so the
        // opponent must come after that entry.
        Match.Referee.AddPlayer(enemy, isBot: true, connection: null);

        // The next text asks the player to use the special, which must be ready.
        Match.Inventory.ResetCooldown(InventorySlotType.Special);
        // Finishing here and not in Start makes the next step, with its text, wait for the
        // opponent. It also closes this step's own text.
        Finished();
    }

    /// <summary>Weakens the opponent's attacks, so that it only looks dangerous.</summary>
    private static void Tame(GameInventoryController inventory)
    {
        if (!inventory.Exists())
            return;

        // An empty slot does not match the pattern and is skipped, so an animal without a special
        // still gets its weapon adjusted below.
        if (inventory.GetSkillInSlot(InventorySlotType.Special) is { SkillData: var special })
        {
            // The values are written as short, and the type argument is spelt out because a bare
            // literal would be taken as int.
            special.Set<short>(0, NetworkDataType.Stun);
            special.Set<short>(5000, NetworkDataType.Cooldown);
            special.Set<short>(150, NetworkDataType.Damage);
        }

        if (inventory.GetSkillInSlot(InventorySlotType.FirstWeapon) is { SkillData: var weapon })
        {
            weapon.Set<short>(1000, NetworkDataType.Duration);
            weapon.Set<short>(333, NetworkDataType.BulletPerMilli);
        }

        // Only some animals may carry this component, so its absence is accepted.
        if (inventory.GetComponent<RageNetworkController>() is { } rage)
            rage.Enabled = false;
    }
}
