/*
 * Sets up the arena for the first match in a single call of Start: weapons on the ground, the wall
 * out of the way, the player at the starting place and the helping components on the player. It
 * finishes in that same call, so the ruler goes straight to OnFinish in the next tick and
 * FixedUpdate does not run.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tutorials;
using Game.Platform.Objects;

namespace Game.Screens.Tutorials;

/// <summary>Places the first weapons with the player before them, and sets the damage so that the player can hardly lose.</summary>
public sealed partial class OnboardingSceneBootstrapStep : OnboardingTutorialStep
{
    private const float DamageReducePercent = 0.66f;
    private const float DamageAmplifyPercent = 0;
    private const float SecondsToCollect = 0.75f;

    [Field] private float _kangarooChildReduceDamagePercent = 0.5f;

    public override void Start()
    {
        base.Start();
        var places = Match.Places.GetPositions(OnboardingPosition.Type.Weapon);
        // Zip stops at the shorter list, so with three places and two weapon categories only two
        // weapons are laid down.
        foreach (var (place, category) in places.Zip(Match.Inventory.UsableWeaponCategories))
            LayDown(category, SkillRarity.Uncommon, place.Position);

        OpenWall();
        var start = Match.Places.GetPositions(OnboardingPosition.Type.Player)[0];
        Player.GetComponent<MovementController>()!.SyncWarp(start.Position);
        Player.Transform.Rotation = start.Rotation;
        HelpPlayer();
        Finished();
    }

    public override void FixedUpdate()
    {
    }

    private static void OpenWall()
    {
        var wall = Runtime.Current.Scenes.FindFirst<OnboardingWallObject>()!;
        wall.WallObject.SetActive(false);
        wall.NavMeshColliderObject.SetActive(false);
    }

    private void HelpPlayer()
    {
        Player.AddComponent<DamageAmplifierController>().Setup(DamageAmplifyPercent, onlyMyself: true, cmp: null);
        Player.AddComponent<DamageReducerController>().Setup(DamageReducePercent, ChangeHealthOrigin.DamageOnboarding);
        var ticks = GameCore.ToTicksFromSeconds(SecondsToCollect);
        // Both functions ignore their argument, so the time is the same in each case: 0.75
        // seconds, or 15 ticks at 20 ticks a second.
        Player.AddComponent<PickupBoost>().Setup(_ => ticks, _ => ticks);
        Match.Inventory.RefreshPickupBoostObservers();
        if (Player.GetComponent<KangarooSpawnerController>() is not { } pouch)
            return;

        pouch.ScanDrops = false;
        // Children appear later in the match, so their settings are applied in a callback as each
        // one spawns.
        pouch.OnSpawnChildCallback += child =>
        {
            child.GetOrAddComponent<OnboardingKangarooChildOverrideController>().DamageReducePercent = _kangarooChildReduceDamagePercent;
            child.GetComponent<GameInventoryController>()?.RefreshSkillAddedObservers();
        };
    }
}
