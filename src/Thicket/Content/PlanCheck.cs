/*
 * Builds the checks for plans: events, missions, the saga map, the tower, chests, sets and upgrade
 * trees. Create gathers the permitted names first, from constants, fixed lists and the given
 * KnownNames and KnownTexts, and its checks keep them for later use. Most simple names go through
 * Check, whereas chests are judged by the reward check and upgrade trees by FindLooseUpgrades,
 * which compares a tree with itself.
 */
using System.Reflection;
using Backend.Chests;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.Events;
using Game.Account.Missions;
using Game.Account.TowerOfFortune;
using Google.Protobuf.Reflection;
using Protos;

namespace Thicket.Content;

/// <summary>Finds tasks and missions that nobody could fulfil, upgrades that nobody could reach, and names without a text or picture in plans.</summary>
internal static partial class PlanCheck
{
    private static readonly string[] Weapons = ["weapon1", "weapon2", "weapon3"], Grounds = ["ground", "water"], Costs = [TowerRules.Free, TowerRules.Gold, TowerRules.Gems];

    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>
    /// The first check has no message type and finds its fields by the JSON name charId in any
    /// case, so a new message with such a field needs no entry here. Repeated fields are left out.
    /// </summary>
    public static IReadOnlyList<EditedCheck> Create(KnownNames names, KnownTexts texts)
    {
        // Read by reflection once per call, so a new constant in either class becomes a valid type
        // without a change here.
        var (tasks, missions) = (ConstantsOf(typeof(EventTaskRules)), ConstantsOf(typeof(MetagameMissionsType)));
        return
        [
            new EditedCheck(null, message => message.Descriptor.Fields.InDeclarationOrder()
                .Where(static field => field is { FieldType: FieldType.String, IsRepeated: false } && field.JsonName.Equals("charId", StringComparison.OrdinalIgnoreCase))
                .SelectMany(field => Check(field.FieldNumber, "animal", (string)field.Accessor.GetValue(message), names.Animals))),
            EditedCheck.Of<Event>(plan => texts.Check(Event.TypeFieldNumber, $"liveops_event_name_{plan.Type}")),
            EditedCheck.Of<EventTask>(task => Check(EventTask.TypeFieldNumber, "type", task.Type, tasks)),
            EditedCheck.Of<ConfigMission>(mission => Check(ConfigMission.TypeFieldNumber, "type", mission.Type, missions)),
            EditedCheck.Of<SagaMapMission>(mission => Check(SagaMapMission.TypeFieldNumber, "type", mission.Type, missions)),
            EditedCheck.Of<SagaMapMission>(static mission => MissionScoring.NeedsTeam(mission.Type) ? [new EditedMistake(SagaMapMission.TypeFieldNumber, $"\"{mission.Type}\" needs a team, and matches that begin on the saga map are played alone.")] : []),
            EditedCheck.Of<TofCurrencySpec>(static cost => Check(TofCurrencySpec.TypeFieldNumber, "type", cost.Type, Costs)),
            EditedCheck.Of<ChestPlan>(plan => CheckChest(ChestPlan.FreeFieldNumber, plan.Free)),
            EditedCheck.Of<PlannedChest>(chest => CheckChest(PlannedChest.TypeFieldNumber, chest.Type)),
            EditedCheck.Of<SagaMapLevel>(level => texts.Check(SagaMapLevel.MissionsGroupFieldNumber, $"saga_map_{level.MissionsGroup}")),
            EditedCheck.Of<Set>(static set => Check(Set.AssetCatalogKeyFieldNumber, "picture", set.AssetCatalogKey, Assets.Main.AssetNames)),
            EditedCheck.Of<ConfigCharUpgradePrize>(static prize => Check(ConfigCharUpgradePrize.DamageFieldNumber, "weapon", prize.Damage, Weapons)
                .Concat(Check(ConfigCharUpgradePrize.SkillFieldNumber, "weapon", prize.Skill, Weapons))
                .Concat(Check(ConfigCharUpgradePrize.SpeedFieldNumber, "ground", prize.Speed, Grounds))),
            EditedCheck.Of<ConfigCharUpgrade>(FindLooseUpgrades),
        ];

        // Wraps the chest type in a reward so that the rules for rewards decide. Their mistakes
        // carry a field number of Reward, which has to be replaced by that of the plan.
        IEnumerable<EditedMistake> CheckChest(int field, string type) =>
            names.Rewards.Check(new Reward { Category = RewardCategory.Chest, Type = type, Amount = 1 }).Select(mistake => mistake with { Field = field });
    }

    /// <summary>
    /// Upgrades refer to each other by the text in Level. If the second of two upgrades, "a" and
    /// "b", names the parent "x", the mistake gets the entry 1, its index in Levels.
    /// </summary>
    private static IEnumerable<EditedMistake> FindLooseUpgrades(ConfigCharUpgrade tree)
    {
        string[] names = [.. tree.Levels.Select(static upgrade => upgrade.Level)];
        // The parent is checked together with the children. An empty name means no link, so a root
        // passes.
        return from upgrade in tree.Levels.Index()
               from name in upgrade.Item.Children.Prepend(upgrade.Item.Parent)
               where name.Length > 0 && !names.Contains(name)
               select new EditedMistake(ConfigCharUpgrade.LevelsFieldNumber, $"there is no upgrade \"{name}\".") { Entry = $"{upgrade.Index}" };
    }

    /// <summary>
    /// An empty name passes, so these checks don't enforce that a field is filled in.
    /// </summary>
    private static IEnumerable<EditedMistake> Check(int field, string kind, string name, IEnumerable<string> known) =>
        name.Length == 0 || known.Contains(name) ? [] : [EditedMistake.Unknown(field, kind, name, known)];

    /// <summary>
    /// IsLiteral keeps constants and skips static readonly fields. The constants must be strings,
    /// or the cast throws.
    /// </summary>
    private static string[] ConstantsOf(Type type) =>
        [.. type.GetFields(BindingFlags.Public | BindingFlags.Static).Where(static field => field.IsLiteral).Select(static field => (string)field.GetRawConstantValue()!)];
}
