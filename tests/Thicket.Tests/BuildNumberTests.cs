/*
 * Compares hashes of the content and messages that matches depend on with those stored for the
 * current build number. A higher build number writes a new file of hashes, an equal one requires
 * equal hashes, and a lower one fails. The second test guards the choice of what is hashed: it
 * edits a copy of the content and expects only changes to the numbers of matches to show. Both
 * tests share the parts read from the real content.
 */
using System.Globalization;
using Game.Platform.Device;

namespace Thicket.Tests;

/// <summary>
/// A new build number keeps old games out of matches that they would show wrongly. These tests notice when a change needs one, except for changed formulas in code.
/// </summary>
public sealed class BuildNumberTests : IDisposable
{
    /// <summary>
    /// The paths are relative to the repository. The stored file starts with a line whose first
    /// word is the build number, and each further line has a part's name and its hash.
    /// </summary>
    private const string Stored = "tests/Thicket.Tests/BuildNumber.txt", Info = "content/settings/BuildInfo.txt", Command = "./test -class '*BuildNumberTests'";
    private const int MostNamed = 12;

    /// <summary>
    /// Content must stay in front of Repository, as static fields are set in the order of the text.
    /// The full path is needed because a bare relative name has no parent folder to return.
    /// </summary>
    private static readonly string Content = Path.GetFullPath(ContentFolder.Find()), Repository = Path.GetDirectoryName(Content)!;
    /// <summary>
    /// Read on first use and then kept, so that the two tests do not read the whole content twice.
    /// </summary>
    private static readonly Lazy<List<MatchPart>> ContentParts = new(static () => MatchAgreement.ReadContent(Content));

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("build");

    /// <remarks>After the build number has risen, the test stores the hashes that belong to it. On CI, they must be stored already.</remarks>
    [Fact]
    public void Server_and_clients_agree_if_they_have_the_same_build_number()
    {
        var (info, path) = (File.ReadAllText(Path.Combine(Repository, Info)), Path.Combine(Repository, Stored));
        // A missing file counts as build 0 without hashes, so any higher build number leads to a
        // new file. This is why deleting the file is enough to renew it.
        var stored = File.Exists(path) ? File.ReadAllLines(path) : ["0"];
        // This comes before the numbers are parsed, because conflict marks would otherwise end in
        // a parsing error that helps nobody.
        Assert.False(stored.Append(info).Any(static text => text.Contains("<<<<<<<", StringComparison.Ordinal)), $"""
            A merge has left a conflict in the build number or its hashes. Nobody has to compare hashes:
            Set BuildNumber in {Info} to one more than the higher number of the two branches, delete {Stored}, run {Command}, which writes it anew, and commit both files.
            """);

        var build = int.Parse(BuildInfoData.Load(info).BuildNumber, CultureInfo.InvariantCulture);
        // Names must be unique across content and messages, or ToDictionary throws.
        var parts = ContentParts.Value.Concat(MatchAgreement.ReadMessages()).ToDictionary(static part => part.Name);
        var storedBuild = int.Parse(stored[0].Split(' ')[0], CultureInfo.InvariantCulture);
        Assert.True(build >= storedBuild, $"""
            {Info} has build {build}, but {Stored} belongs to build {storedBuild}.
            If players may have build {storedBuild}, set BuildNumber to {storedBuild + 1}. If it was only tried here, delete {Stored}. Then run {Command}, and commit both files.
            """);

        // A raised number means that old games are kept out, so nothing is compared: the new
        // hashes are stored and the test passes. On CI it fails instead, since a file written
        // there would not be committed.
        if (build > storedBuild)
        {
            Assert.True(string.IsNullOrEmpty(Environment.GetEnvironmentVariable("CI")), $"{Stored} does not belong to build {build}. Run {Command} on your own machine, which writes the file, and commit it.");
            // Ordinal order does not depend on the machine's language, so the same parts give the
            // same file everywhere.
            var hashes = parts.Values.Select(static part => $"{part.Name} {part.Hash}").Order(StringComparer.Ordinal);
            // The empty last entry only ends the file with a line break.
            File.WriteAllText(path, string.Join('\n', [$"{build} is the build number to which these hashes belong. BuildNumberTests writes this file.", .. hashes, ""]));
            return;
        }

        // The last word is the hash and everything before it the name, which may contain spaces:
        // "Some part ab12" becomes "Some part" with "ab12".
        var old = stored.Skip(1).Select(static line => line.Split(' ')).ToDictionary(static words => string.Join(' ', words[..^1]), static words => words[^1]);
        // A new part has no old hash and so counts as changed. Parts that were stored but no
        // longer exist are added after the others.
        string[] changed =
        [
            // A template is shorter than those that build on it, and so comes first.
            .. from part in parts.Values
               where old.GetValueOrDefault(part.Name) != part.Hash
               orderby part.Text.Length
               select part.File == null ? part.Name : $"{part.Name} in {part.File}",
            .. old.Keys.Except(parts.Keys).Order().Select(static name => $"{name}, which is gone"),
        ];
        Assert.True(changed.Length == 0, $"""
            Games of build {build} that players already have would show matches wrongly, because these parts have changed:
              {string.Join("\n  ", changed.Take(MostNamed))}{(changed.Length > MostNamed ? $"\n  and {changed.Length - MostNamed} more" : "")}
            Raise BuildNumber in {Info} to {build + 1}, run {Command}, which then writes {Stored}, and commit both files.
            If no player has build {build} yet, as after a merge of two branches that both raised it, or old and new games still fit together, delete {Stored} instead, and run the same command.
            """);
    }

    [Fact]
    public void Only_numbers_of_matches_need_a_new_build_number()
    {
        // The edits below are made in a copy, so the real content stays as it is.
        foreach (var file in Directory.EnumerateFiles(Content, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(_folder.FullName, Path.GetRelativePath(Content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }

        // These seven edits touch texts, looks, sound, a comment, a prop's canopy, bots and the
        // home screen. None of them may appear in the result.
        Change("animals/fox/fox.texts", "en: ", "en: Old ");
        Change("animals/fox/Fox.xml", "<Animal fur=\"fur\"", "<Animal fur=\"cream\"");
        Change("animals/fox/FoxVoice.xml", "volume=\"0.", "volume=\"0.1");
        Change("animals/fox/Fox.set.xml", "<SkillObject ", "<!-- Changed. -->\r\n<SkillObject ");
        Change("arena/ArenaProps.set.xml", "<Canopy radius=\"", "<Canopy radius=\"1");
        Change("bots/Bots.set.xml", "attackBotAngleError=\"", "attackBotAngleError=\"1");
        Change("home/MainMenuView.xml", "animalSize=\"", "animalSize=\"1");

        // These three edits must be noticed. Each puts a 1 before a number, so that 50, for
        // example, would become 150.
        Change("animals/lion/Lion.set.xml", "maxHealth=\"", "maxHealth=\"1");
        Change("arena/sections/AutumnWoodSection.xml", "@Prop.Campfire\" position=\"", "@Prop.Campfire\" position=\"1");
        Change("rulesets/RulesetsData.set.xml", "name=\"TeamZone\" basedOn=\"@SurvivalZone\" initialRadius=\"", "name=\"TeamZone\" basedOn=\"@SurvivalZone\" initialRadius=\"1");

        // Except compares whole parts by value and yields those that are new or different from the
        // real content.
        var changed = MatchAgreement.ReadContent(_folder.FullName).Except(ContentParts.Value).Select(static part => part.Name);
        Assert.Equal(["AutumnWoodSection", "LionController", "TeamZone"], changed.Order(StringComparer.Ordinal));
    }

    public void Dispose() => _folder.Delete(recursive: true);

    /// <summary>
    /// Fails if the text to replace is missing. Without this check, a renamed attribute would make
    /// an edit do nothing, and the test would prove less than it seems to. Each occurrence in the
    /// file is replaced.
    /// </summary>
    private void Change(string file, string written, string instead)
    {
        var path = Path.Combine(_folder.FullName, file);
        var text = File.ReadAllText(path);
        Assert.Contains(written, text, StringComparison.Ordinal);
        File.WriteAllText(path, text.Replace(written, instead, StringComparison.Ordinal));
    }
}
