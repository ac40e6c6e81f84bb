using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Items;
using Game.Match.Skills;

namespace Thicket.Content;

/// <summary>Finds what players would never see: content that is missing in the lists through which the game finds it.</summary>
internal static partial class UnlistedContent
{
    private const string AnimalList = "CharactersConfigData", SkillList = "SkillsConfigData", Numbers = "src/Game.Match/Animals/CharacterEnum.cs", Arenas = "arena/", Sections = "arena/sections";

    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Whether the lists are valid. A broken list, or a broken entry, is reported first.</summary>
    public static bool CanFind => Animals.Exists() && Skills.Exists() && Abilities.Exists() && Items.Exists();

    private static CharactersConfigObject? Animals => Assets.Load<CharactersConfigObject>(AnimalList);
    private static SkillsConfigObject? Skills => Assets.Load<SkillsConfigObject>(SkillList);
    private static AbilitySystemConfig? Abilities => Assets.Load<AbilitySystemConfig>();
    private static ItemConfig? Items => Assets.Load<ItemConfig>();

    public static IEnumerable<string> Find()
    {
        var animals = Animals!.CharactersData;
        return FindLacking<CharacterObject>(AnimalList, "charactersData", [.. animals, .. Animals.NpcObjects])
            .Concat(animals.Where(static animal => CharacterExtension.Find(animal.Key) == CharacterEnum.None).Select(static animal =>
                Blame(animal.Name, animal.Key, $"The animal \"{animal.Key}\" has no number: {Numbers} needs the line \"{char.ToUpperInvariant(animal.Key[0])}{animal.Key[1..]} = {(int)Enum.GetValues<CharacterEnum>().Max() + 1},\".")))
            // If a file is broken, a gap may only follow from it.
            .Concat(Assets.HasMistakes ? [] : animals.SelectMany(AnimalCheck.Find))
            .Concat(animals.Select(AnimalCheck.SpecialOf).OfType<SkillObject>().Except(Skills!.SkillObjects).Select(static special => Lacks(SkillList, "skillObjects", special)))
            .Concat(FindLacking(nameof(AbilitySystemConfig), "abilityGraphItems", Abilities!.Graphs))
            .Concat(FindLacking(nameof(ItemConfig), "itemSkillObjects", Items!.ItemSkillObjects))
            .Concat(from graph in Abilities.Graphs
                    where graph.StartingNodes.Connections.Count == 0
                    select Blame(graph.Name, graph.Name, $"\"{graph.Name}\" does nothing without a \"start\", the name of its first node."))
            .Concat(from same in Abilities.Graphs.GroupBy(static graph => graph.Id)
                    from graph in same.Skip(1)
                    select Blame(graph.Name, graph.Name, $"\"{graph.Name}\" needs a number of its own: {graph.Id} is that of \"{same.First().Name}\"."))
            .Concat(FindPlaces());
    }

    /// <summary>Finds places that no arena lists, and places that a section lists but that do not exist.</summary>
    private static IEnumerable<string> FindPlaces()
    {
        var places = FindAll<SceneContent>().Select(static place => place.Name).ToHashSet();
        SectionSpec[] sections = [.. FindAll<SectionSpec>()];
        var missing = from section in sections
                      from place in section.SceneSlots.Values.Select(static slot => slot.ScenePath)
                      where place.Length > 0 && !places.Contains(place) && !IsBroken(place)
                      select Blame(section.Name, place, $"There is no place \"{place}\"{ContentProblem.Hint(place, places)}");
        if (missing.ToArray() is { Length: > 0 } mistyped)
            return mistyped;

        // A broken list has already been reported, and would make all its entries look unlisted.
        if (Assets.Main.AssetNames.Distinct().Any(static name => PathOf(name).StartsWith(Arenas, StringComparison.Ordinal) && IsBroken(name)))
            return [];

        var listed = FindAll<EnvironmentSpec>().SelectMany(static arena => EnvironmentLoadingHelpers.CollectSectionScenes(arena, QualityLevel.UltraHigh)).Select(static section => section.Scene.ScenePath).ToHashSet();
        return from place in places.Except(listed)
               let path = PathOf(place)
               where path.StartsWith(Sections, StringComparison.Ordinal)
               let section = Array.Find(sections, section => section.SceneSlots.Values.Any(slot => slot.ScenePath == place))
               select $"{path}(1): No arena lists this place. It needs a line in {(section.Exists() ? "" : $"{Sections}/Sections.set.xml, and one in ")}arena/Island.set.xml.";
    }

    /// <summary>Whether an asset exists, but cannot be read. Its mistake is reported elsewhere.</summary>
    private static bool IsBroken(string asset) => Assets.Main.Contains(asset) && !Assets.Main.Load<EngineObject>(asset).Exists();

    private static IEnumerable<string> FindLacking<T>(string list, string field, IReadOnlyCollection<T> listed) where T : DataAsset =>
        FindAll<T>().Except(listed).Select(asset => Lacks(list, field, asset));

    private static string Lacks(string list, string field, DataAsset asset) =>
        Blame(list, field, $"\"@{asset.Name}\" of {PathOf(asset.Name)} is missing on this list, so the game does not use it.");

    /// <summary>Reports a mistake at the line of a word, or at the first line of the asset's file.</summary>
    public static string Blame(string asset, string word, string text) => $"{Assets.Main.Blame(asset, word, text) ?? new ContentProblem(PathOf(asset), 1, text)}";

    private static IEnumerable<T> FindAll<T>() where T : class => Assets.Main.AssetNames.Distinct().Select(Assets.Main.Load<T>).OfType<T>();

    private static string PathOf(string name) => Assets.Main.FindPath(name)!;
}
