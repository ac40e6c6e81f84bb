/*
 * Builds a small running match for inventory tests from XML written to a temporary folder. The
 * constructor writes the assets, starts a MatchWorld with Prepare as the callback that sets up a
 * side, and spawns the first fighter. Tests then change inventories through Add, OnServer and
 * OnOwner, let ticks pass so that the clients catch up, and compare the server's copy with the
 * client's. Calls run inside a side's Run because Load and Booty read Runtime.Current, which
 * depends on the side that is running. Dispose ends the match and removes the folder.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Platform.Collections;

namespace Game.Match.Tests.Inventory;

/// <summary>A match of fighters. Each has a leap as its special, slots for a bow, a bomb and a gun, and slots for consumables.</summary>
internal sealed class FighterWorld : IDisposable
{
    private static readonly (string Name, string Content)[] Files =
    [
        ("Leap", "<SkillObject category='Special' subCategory='Dash' rarity='Common' shortValues='Cooldown: 8000'/>"),
        ("Bow", "<SkillObject category='Bow' subCategory='BowWood' rarity='Common, Uncommon, Rare, Unique' overrideInventory='true'/>"),
        ("Bomb", "<SkillObject category='Bomb' subCategory='BombPot' rarity='Common, Uncommon, Unique' overrideInventory='true'/>"),
        ("Gun", "<SkillObject category='Gun' subCategory='GunMusk' rarity='Common, Uncommon, Unique'/>"),
        ("Trap", "<SkillObject category='Consumable' subCategory='Trap' rarity='None' dropOnDie='true' maxCharges='2' overrideInventory='true' shortValues='Cooldown: 2000'/>"),
        ("Bandage", "<SkillObject category='MedKit' subCategory='Heal' rarity='None' dropOnDie='true'/>"),
        ("BowStyle", "<ThrowSkillBehaviour category='Bow' maxCharges='3'/>"),
        ("BombStyle", "<BombSkillBehaviour category='Bomb' dropOnDie='false'/>"),
        ("GunStyle", "<MachineGunSkillBehaviour category='Gun'/>"),
        ("SpearStyle", "<ThrowSkillBehaviour category='Spear'/>"),
        ("LavaStyle", "<BombSkillBehaviour category='Bomb'/>"),
        ("FirstDrop", "<ScriptableEvent/>"),
        ("MedKitDrop", "<ScriptableEvent/>"),
        ("DropEvents", "<DropEvents events='FirstConsumable: @FirstDrop, FirstMedKit: @MedKitDrop'/>"),
        ("CooldownModifierStatusValue", "<StatusValue defaultValue='1'/>"),
        ("SpecialCooldownModifierStatusValue", "<StatusValue defaultValue='1'/>"),
        ("Statuses", "<StatusSystemConfig statusValues='@CooldownModifierStatusValue, @SpecialCooldownModifierStatusValue'/>"),
        ("SkillsConfigData", "<SkillsConfigObject skillObjects='@Leap, @Bow, @Bomb, @Gun, @Trap, @Bandage'/>"),
        ("Fighter", Template("GameInventoryController", "<initialInventorySkills><item skillObject='@Leap' rarity='Common'/></initialInventorySkills>")),
        ("Collector", Template("GameInventoryController", "<initialInventorySkills><item skillObject='@Leap' rarity='Common'/></initialInventorySkills>", """
            <Audience/><AttractController cooldownInSeconds='2' timeToAttractInSeconds='0.3' validatePointWithNavmesh='false'>
              <taste radius='6' ignoreRadius='1' angle='90' categories='Bow, MedKit'/>
            </AttractController>
            """)),
        ("Guard", Template("GuardInventoryController spearSkillBehaviour='@SpearStyle' bowSkillBehaviour='@BowStyle'", "")),
        ("Volcano", Template("LavaBombSpawnerInventoryController lavaBombSkillBehaviour='@LavaStyle'", "")),
    ];

    /// <summary>
    /// A new folder for each instance keeps worlds that run at the same time from overwriting each
    /// other's assets.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("fighters").FullName;

    /// <summary>
    /// With clients set to 0 and no host, the fighter belongs to no player and Own is the server's
    /// object. With host set, the fighter belongs to the server side itself.
    /// </summary>
    public FighterWorld(int clients = 1, NetworkConditions conditions = default, bool host = false, Action<RulesetData>? rules = null)
    {
        // The files must exist before MatchWorld is created, because Prepare opens this folder.
        foreach (var (name, content) in Files)
            File.WriteAllText(Path.Combine(_folder, name + ".xml"), content);

        Match = new MatchWorld(clients, conditions, host, rules, Prepare);
        Fighter = host ? Spawn("Fighter", Match.Server) : Spawn("Fighter", clients > 0 ? Match.Clients[0] : null);
        // Lets the spawn reach the clients, so that Own can be looked up as soon as the
        // constructor returns.
        Match.Ticks(3);
    }

    public MatchWorld Match { get; }

    /// <summary>The first fighter's inventory on the server or host.</summary>
    public GameInventoryController Fighter { get; }

    /// <summary>The first fighter's inventory on its player's client.</summary>
    public GameInventoryController Own => Match.Clients.Count > 0 ? Match.Clients[0].Find(Fighter) : Fighter;

    /// <summary>
    /// Without a player the object is spawned unowned, as for guards and volcanoes.
    /// </summary>
    public GameInventoryController Spawn(string template, MatchSide? player = null) =>
        player == null ? Match.Spawn<GameInventoryController>(template) : Match.SpawnPlayer<GameInventoryController>(template, player);

    public void AddClient()
    {
        // The ticks give the newcomer time to receive what was spawned and changed before it
        // joined.
        Match.AddClient();
        Match.Ticks(3);
    }

    /// <summary>Gives the fighter a skill on the server; returns the replaced skill, or "refused".</summary>
    public string Add(string skill, SkillRarity rarity = SkillRarity.None, bool purchase = false) =>
        Add(Fighter, New(skill, rarity), purchase);

    /// <summary>
    /// An empty string means that the skill went in and replaced nothing, since NameOf turns null
    /// into "". A replaced skill gives its name, such as "UncommonBow".
    /// </summary>
    public string Add(GameInventoryController inventory, SkillProfile skill, bool purchase = false) =>
        Match.Server.Run(() => inventory.AddSkill(skill, out var displaced, purchase) ? NameOf(displaced) : "refused");

    /// <summary>
    /// The skill is an asset name from Files, not a category. The profile is made on the server,
    /// whose asset database Load then reads.
    /// </summary>
    public SkillProfile New(string skill, SkillRarity rarity = SkillRarity.None) =>
        Match.Server.Run(() => Load<SkillObject>(skill)!.GetSkillProfile(rarity)!);

    public void OnServer(Action<GameInventoryController> action) => Match.Server.Run(() => action(Fighter));

    public T OnServer<T>(Func<GameInventoryController, T> function) => Match.Server.Run(() => function(Fighter));

    /// <summary>
    /// Needs at least one client, because it indexes Clients directly; Own has a fallback to the
    /// server's object, but this call does not.
    /// </summary>
    public void OnOwner(Action<GameInventoryController> action) => Match.Clients[0].Run(() => action(Own));

    public T OnOwner<T>(Func<GameInventoryController, T> function) => Match.Clients[0].Run(() => function(Own));

    /// <summary>The things that lie on the ground.</summary>
    public IReadOnlyList<DroppableController> Booty => Match.Server.Run(static () => Runtime.Current.Scenes.FindAll<DroppableController>());

    /// <summary>Loads an asset of the fighters' own content on the current side.</summary>
    public static T? Load<T>(string name) where T : class => Runtime.Current.Get<AssetDatabase>().Find("Fighters")!.Load<T>(name);

    /// <summary>The skills of an inventory, in the order of its slots.</summary>
    public static string Held(GameInventoryController inventory) =>
        string.Join(' ', Enum.GetValues<InventorySlotType>().Where(inventory.HasSkillInSlot).Select(slot => $"{(int)slot}:{NameOf(inventory.GetSkillInSlot(slot))}"));

    /// <summary>
    /// Uses the category instead of the asset name and leaves out the rarities None and Common: a
    /// rare Bow gives "RareBow", a common one "Bow", a Trap "Consumable" and a Bandage "MedKit".
    /// </summary>
    public static string NameOf(SkillProfile? skill) =>
        skill == null ? "" : skill.Rarity is SkillRarity.None or SkillRarity.Common ? $"{skill.Category}" : $"{skill.Rarity}{skill.Category}";

    /// <summary>
    /// The match ends before its folder goes, since its content was opened from there.
    /// </summary>
    public void Dispose()
    {
        Match.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The inventory argument may carry attributes after the element name, so the closing tag takes
    /// just the part before the first space: "GuardInventoryController spearSkillBehaviour=..."
    /// closes as GuardInventoryController. The content argument goes inside that element, while
    /// more adds sibling components before it.
    /// </summary>
    private static string Template(string inventory, string content, string more = "") => $"""
        <Template layer="Player">
          <NetworkIdentity/>
          <CapsuleCollider/>
          <Rigidbody/>
          <PlayerController/>
          <HealthController maxHealth='1000'/>
          <StatusSystem config='@Statuses'/>
          <PlayerStatusController/>
          <VisibilityController/>
          <Buttons/>
          <PlayerLatencyController/>
          <Witness/>
          <PickupBoostOnSteal pickupBoostPercentage='0.5'/>
          {more}
          <{inventory} firstWeaponBehaviour='@BowStyle' secondWeaponBehaviour='@BombStyle' thirdWeaponBehaviour='@GunStyle'
              consumablesLockOriginImmunities='MeleeAttack'>{content}</{inventory.Split(' ')[0]}>
        </Template>
        """;

    /// <summary>
    /// Runs for a side of the match and gives it the assets and templates it needs, so that a
    /// template can be spawned by name there.
    /// </summary>
    private void Prepare(MatchSide side)
    {
        // The assemblies are included before the folder is opened, because the XML names types
        // from them, such as Witness.
        ContentTypes.Include(typeof(GameCore).Assembly);
        ContentTypes.Include(typeof(Witness).Assembly);
        var content = Runtime.Current.Get<AssetDatabase>().Open(_folder, "Fighters");
        // A mistake in the XML above stops the test here instead of showing up later as a missing
        // component or skill.
        Assert.Empty(content.Check());
        foreach (var name in new[] { "CooldownModifierStatusValue", "SpecialCooldownModifierStatusValue" })
            side.Bundle[name] = content.Load<StatusValue>(name)!;

        side.Bundle["DropEvents"] = content.Load<DropEvents>("DropEvents")!;
        side.Bundle["SkillsConfigData"] = content.Load<SkillsConfigObject>("SkillsConfigData")!;
        foreach (var template in new[] { "Fighter", "Collector", "Guard", "Volcano" })
            side.Register(content.Load<SceneObject>(template)!);

        // Dropped skills need this template. It comes from the general asset database, not from
        // the fighters' folder.
        side.Register(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("DroppableController")!);
    }
}
