/*
 * Checks that mistakes in the numbers of the game and in the files that operators edit are
 * reported with file and line. Messages arrive in two ways: LocalMetagame.FindMistakes returns
 * them, while CheckFiles, EditedPages and Announcements lead to entries in _errors. Most tests
 * publish a text, run a check, and count what was added to that list. Since the list also receives
 * whatever else the runtime logs, the exact counts show at the same time that nothing more is
 * said.
 */
using System.Text.RegularExpressions;
using Backend.Hosting;
using Backend.Web;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>An author or operator who mistypes a name in a file reads where it is, and players do not get the file.</summary>
public sealed partial class MistypedNameTests : AccountsTest
{
    /// <summary>
    /// An unknown field that Mistype puts into files and Names looks for in messages.
    /// </summary>
    private const string Name = "mistyped";

    /// <summary>The list of languages, which is not read as a message.</summary>
    private const string Languages = "localization_metadata.json";

    /// <summary>
    /// Filled by the log and, in the test of pages, by EditedPages directly. Tests that run several
    /// checks either clear it or skip the entries they have already looked at.
    /// </summary>
    private readonly List<string> _errors = [];

    /// <summary>
    /// Listens to the runtime that is current once the constructor of AccountsTest has run. Entries
    /// of each type are kept, plain information too, so Assert.Empty on the list means silence.
    /// </summary>
    public MistypedNameTests() => Runtime.Current.Log.Received += entry =>
    {
        // A List does not stand two threads adding at once, and entries may be logged from other
        // threads than that of the test.
        lock (_errors)
            _errors.Add(entry.Text);
    };

    /// <summary>
    /// Spoils each file of numbers at once and expects at least one message about each. One
    /// unreadable file must therefore not keep the others from being checked.
    /// </summary>
    [Fact]
    public void Every_file_of_numbers_is_read_strictly()
    {
        var (content, copy) = (ContentFolder.Find(), Path.Combine(Folder, "content"));
        foreach (var path in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories))
        {
            var own = Path.Combine(copy, Path.GetRelativePath(content, path));
            Directory.CreateDirectory(Path.GetDirectoryName(own)!);
            // Only the files to be spoilt are written anew; the rest are links, which spares
            // copying them. A link leads to the real content, so nothing in this test may write
            // through one.
            if (IsEdited(path))
                File.WriteAllText(own, Mistype(path));
            else
                File.CreateSymbolicLink(own, path);
        }

        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = copy });
        using var scope = runtime.Enter();
        string[] mistakes = [.. LocalMetagame.FindMistakes()];
        // Uses the same filter as the loop above, so the files expected here are just those that
        // were spoilt. Messages name files with forward slashes, also on Windows.
        var files = Directory.EnumerateFiles(content, "*.json", SearchOption.AllDirectories).Where(IsEdited).Select(path => Path.GetRelativePath(content, path).Replace('\\', '/')).ToList();
        // Guards the next line, which would say little if a wrong folder or filter left few files
        // or none.
        Assert.True(files.Count > 50);
        Assert.All(files, file => Assert.Contains(mistakes, mistake => Names(mistake, file)));
    }

    /// <summary>
    /// Does the same for the files that can be published while a server runs. Here each file has to
    /// give exactly one message with the mistyped name.
    /// </summary>
    [Fact]
    public void So_is_every_file_beside_the_accounts()
    {
        var web = Path.Combine(ContentFolder.Find(), AccountHost.FilesFolder);
        string[] files = [.. Directory.EnumerateFiles(web, "*.json", SearchOption.AllDirectories).Select(path => Path.GetRelativePath(web, path).Replace('\\', '/'))];
        foreach (var file in files)
            Publish(file, Mistype(Path.Combine(web, file)));

        // Names at the top of this file are the codes themselves, so the unknown field goes one
        // level deeper, into the code FOXES. The space between the last two braces is needed,
        // since two together would count as the end of an interpolation in a $$ string. Publish
        // writes below the "web" folder, and "../" leads beside it.
        Publish("../codes.json", $$"""{"FOXES": {"{{Name}}": 1} }""");
        CheckFiles();
        Assert.All(files.Append("codes.json"), file => Assert.Single(_errors, error => Names(error, file)));
    }

    /// <summary>
    /// Each case is a file, its text, and the start of the expected message. Those that end with
    /// "only " or "chest_" stop before the names that follow, so the test does not depend on that
    /// list.
    /// </summary>
    [Fact]
    public void What_the_game_does_not_have_is_named_with_its_line_and_the_nearest_that_it_has()
    {
        (string File, string Text, string Mistake)[] cases =
        [
            ("../codes.json", """{"A": {"rewards": [{"type": "gems", "category": "currency", "amount": 5}]}}""", "there is no currency \"gems\", only soft, hard."),
            ("../codes.json", """{"A": {"rewards": [{"type": "fox", "amount": 1}]}}""", "there is no character \"fox\", only "),
            ("../codes.json", """{"A": {"rewards": [{"type": "hard", "amount": 5}]}}""", "there is no character \"hard\"; it needs \"category\": \"currency\"."),
            ("../codes.json", """{"A": {"rewards": [{"category": "chest", "type": "chest_99", "amount": 1}]}}""", "there is no chest \"chest_99\"; did you mean \"chest_"),
            ("../codes.json", """{"A": {"rewards": [{"category": "chest", "type": "chest_1"}]}}""", "a chest without an amount is nothing."),
            ("../codes.json", """{"A": {"rewards": [{"category": "subscription", "type": "week"}]}}""", "nobody can be given a subscription like this."),
            ("../codes.json", """{"A": {"rewards": []}}""", "a code without rewards is good for nothing."),
            ("../codes.json", """{"Otters": {"rewards": [{"category": "currency", "type": "hard", "amount": 5}]}, "OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 6}]}}""", "\"OTTERS\" stands there twice, in capitals or not, and the first one holds."),
            ("rules.json", """{"triggers": [{"event_name": "HomeEntred"}]}""", "there is no event \"HomeEntred\"; did you mean \"HomeEntered\"?"),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["!counter.days.1.triggers.EnterShopTap", "$EQ", "0"]}]}""", "there is no event \"EnterShopTap\"; did you mean \"EnterShopTab\"?"),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["~player_profile.gmes", "$GT", "3"]}]}""", "there is no field \"gmes\"; did you mean \"gems\"?"),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["~char_fox.level", "$GT", "3"]}]}""", "there is no animal \"fox\", only "),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["*player_inventory.character", "$CONTAINS", "lion"]}]}""", "there is no list \"player_inventory.character\"; did you mean \"player_inventory.characters\"?"),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["~player.position", "$GT", "3"]}]}""", "there is no field \"player.position\", only "),
            ("rules.json", """{"actions": [{"id": 1, "type": "ctx_chets"}]}""", "there is no type \"ctx_chets\"; did you mean \"ctx_chest\"?"),
            // An action or criterion with a mistake exists all the same, so nothing else is said about the rule that uses it.
            ("rules.json", """{"triggers": [{"id": 1, "event_name": "HomeEntered", "rules": [{"id": 1, "action": {"id": 900}}]}], "actions": [{"id": 900, "type": "ctx_chets"}]}""", "there is no type \"ctx_chets\"; did you mean \"ctx_chest\"?"),
            ("rules.json", """{"triggers": [{"id": 1, "event_name": "HomeEntered", "rules": [{"id": 1, "criteria": [{"id": 1}], "action": {"id": 900}}]}], "criteria": [{"id": 1, "operatoin": []}], "actions": [{"id": 900, "type": "ctx_chest"}]}""", "there is no field \"operatoin\"; did you mean \"operation\"?"),
            ("rules.json", """{"actions": [{"id": 1, "type": "liveops-popup", "payload": "{\"popupID\": \"tresure\"}"}]}""", "there is no popup \"tresure\"; did you mean \"treasure\"?"),
            ("rules.json", """{"actions": [{"id": 1, "type": "liveops-popup", "payload": "treasure"}]}""", "a liveops-popup needs a payload with its \"popupId\"."),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["~player_char.selected.name", "$EQ", "fox"]}]}""", "there is no animal \"fox\", only "),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["*player.ab_tests", "$CONTAINS", "blast_enabeld:true"]}]}""", "there is no A/B test \"blast_enabeld\"; did you mean \"blast_enabled\"?"),
            ("rules.json", """{"criteria": [{"id": 1, "operation": ["!system.timestamp", "$GT", "1798106400000"]}]}""", "\"!system.timestamp\" is in Unix seconds, and not in milliseconds."),
            ("journeys.json", """{"journeys": [{"id": "a", "criteria": [["*player_inventory.characters", "$CONTAINS", "lino"]]}]}""", "there is no animal \"lino\"; did you mean \"lion\"?"),
            ("journeys.json", """{"journeys": [{"id": "a", "criteria": [["!counter.days.1.actions.9", "$EQ", 0]]}]}""", "\"!counter.days.1.actions.9\" is known to rules, and not to journeys."),
            ("journeys.json", """{"journeys": [{"id": "a", "steps": [{"popup": "treasure", "event": "HomeEntered", "done": [["~char_lino.level", "$GEQ", 3]]}]}]}""", "there is no animal \"lino\"; did you mean \"lion\"?"),
            ("journeys.json", """{"journeys": [{"id": "a", "steps": [{"popup": "own", "event": "HomeEntered"}]}]}""", "there is no popup \"own\", only "),
            ("journeys.json", """{"journeys": [{"id": "a", "steps": [{"popup": "treasure", "event": "HomeEntred"}]}]}""", "there is no event \"HomeEntred\"; did you mean \"HomeEntered\"?"),
            ("spin-wheels.json", """{"groups": [{"wheels": {"manual": true, "wheels": [{"wedges": [{"reward": {"category": "coin", "quantity": 5}}]}]}}]}""", "there is no category \"coin\"; did you mean \"coins\"?"),
            ("spin-wheels.json", """{"groups": [{"wheels": {"manual": true, "wheels": [{"wedges": [{"reward": {"category": "character", "id": "fox", "quantity": 5}}]}]}}]}""", "there is no character \"fox\", only "),
            ("spin-wheels.json", """{"groups": [{"wheels": {"manual": true, "wheels": [{"wedges": [{"weight": -14, "reward": {"category": "coins", "quantity": 5}}]}]}}]}""", "\"weight\" cannot be below 0."),
            ("inbox/news.json", """[{"id": "a", "type": "news", "releaseEpoch": 1798106400000}]""", "\"releaseEpoch\" is in Unix seconds, and not in milliseconds."),
            ("support.json", """{"appeals": "example.org"}""", "\"example.org\" is no address of a web page, such as https://example.org/appeals."),
            ("inbox/news.json", """[{"id": "a", "type": "newz", "releaseEpoch": 1798106400}]""", "there is no type \"newz\"; did you mean \"news\"?"),
        ];
        foreach (var (file, text, mistake) in cases)
        {
            Publish(file, "\n" + text);
            CheckFiles();
            // Exactly one message is allowed, so a mistake must not cause a second one about
            // whatever refers to it. Messages name codes.json without the "../".
            Assert.StartsWith($"{file.Replace("../", "", StringComparison.Ordinal)}(2): {mistake}", Assert.Single(_errors));
            _errors.Clear();
            // Puts an empty but correct file in place, so that the mistake does not stay for the
            // next case. The news are a list and need "[]". This check has to be silent: an entry
            // from it would be counted in the next case.
            Publish(file, file.Contains("news", StringComparison.Ordinal) ? "[]" : "{}");
            CheckFiles();
        }
    }

    /// <summary>Pages may use pictures and pages of the game.</summary>
    [Fact]
    public void A_page_with_mistakes_is_told_once_until_it_changes()
    {
        // The mistake is on the second line of the page. The inbox page after it has none: two of
        // its four references are files of the game, named in the list given to EditedPages, and
        // the other two are published here.
        Publish("popups/summer/en.html", "<p>One</p>\n<a href='popuptool://shopp'>Shop</a>");
        Publish("inbox/news/en.html", "<img src='hedge.webp'><img src='own.webp'><a href='yarvo-new://first-steps'>Read on</a><a href='yarvo-new://own'>Read on</a>");
        Publish("inbox/own/en.html", "<img src='none.webp'>");
        Publish("inbox/own.webp", "");
        var mended = new List<string>();
        // The last file of the list is a one.webp of another popup. It must not count as a picture
        // of the summer popup, which asks for the same name further down.
        var pages = new EditedPages(new EditedFiles(Path.Combine(Folder, "web"), static _ => null), ["inbox/hedge.webp", "inbox/first-steps/en.html", "popups/news/one.webp"], _errors.Add, mended.Add);
        // The second check finds the same mistakes and has to stay silent.
        pages.Check();
        pages.Check();
        Assert.Equal(["popups/summer/en.html(2): \"popuptool://shopp\" leads nowhere; did you mean \"popuptool://shop\"?", "inbox/own/en.html(1): There is no \"none.webp\" beside the folder of the page."], _errors);
        // Repairs the link but brings a new mistake, so the page is told again and does not count
        // as mended. That makes three errors so far.
        Publish("popups/summer/en.html", "<img src='one.webp'><a href='popuptool://shop'>Shop</a>");
        pages.Check();
        Assert.Equal("popups/summer/en.html(1): There is no \"one.webp\" beside the page.", _errors[^1]);

        // The picture comes after its page, and then leaves.
        Publish("popups/summer/one.webp", "");
        // The page itself is unchanged, yet the picture beside it ends its last mistake. This is
        // told once, although the check runs twice.
        pages.Check();
        pages.Check();
        Assert.Equal(["popups/summer/en.html has no mistakes left"], mended);
        File.Delete(Path.Combine(Folder, "web", "popups", "summer", "one.webp"));
        pages.Check();
        // The same mistake is told again, since the page was without mistakes in between. Skipping
        // the three earlier errors shows that just one was added.
        Assert.Equal("popups/summer/en.html(1): There is no \"one.webp\" beside the page.", Assert.Single(_errors.Skip(3)));

        // A correct page, but the only one of its popup. The mistake belongs to the folder and is
        // also told only once.
        Publish("popups/winter/fr.html", "<a href='popuptool://shop'>Shop</a>");
        pages.Check();
        pages.Check();
        Assert.Equal("popups/winter has no en.html, which players see if there is no page in their language.", Assert.Single(_errors.Skip(4)));
        // The missing page arrives with a mistake of its own. That gives one new error, and the
        // popup does not count as mended: the list still holds only the line about summer.
        Publish("popups/winter/en.html", "<a href='popuptool://shopp'>Shop</a>");
        pages.Check();
        Assert.StartsWith("popups/winter/en.html(1): ", Assert.Single(_errors.Skip(5)));
        Assert.Single(mended);
    }

    /// <summary>Operators copy the examples of the documentation, so these must be correct.</summary>
    [Fact]
    public void The_examples_of_the_pages_have_no_mistakes()
    {
        var docs = Path.Combine(ContentFolder.Find(), "..", "docs");
        string[] examples = [.. new[] { "live-ops.md", "pages.md" }.SelectMany(page => Example().Matches(File.ReadAllText(Path.Combine(docs, page)))).Select(static example => example.Groups[1].Value)];
        // Fails if the pattern finds nothing, and also when an example is added, so that somebody
        // looks at whether the choice of file below fits it.
        Assert.Equal(6, examples.Length);
        // The first characters or a telling name decide which file an example belongs to. What
        // fits none is taken for criteria and wrapped: {"id": 1}, {"id": 2} becomes {"criteria":
        // [{"id": 1}, {"id": 2}]}. The list needs no clearing between rounds, as it has to be
        // empty after each.
        foreach (var example in examples)
        {
            // Some examples are only a few criteria of a longer file.
            var (file, text) = example switch
            {
                ['[', ..] => ("inbox/news.json", example),
                _ when example.Contains("\"triggers\"", StringComparison.Ordinal) => ("rules.json", example),
                _ when example.Contains("\"journeys\"", StringComparison.Ordinal) => ("journeys.json", example),
                _ when example.Contains("\"groups\"", StringComparison.Ordinal) => ("spin-wheels.json", example),
                _ => ("rules.json", $"{{\"criteria\": [{example}]}}"),
            };
            Publish(file, text);
            CheckFiles();
            Assert.Empty(_errors);
        }
    }

    /// <summary>The server reads the announcement each second, but must report its mistake only once.</summary>
    [Fact]
    public void An_announcement_that_makes_no_sense_is_told_once_and_the_last_one_holds()
    {
        var announcements = new Announcements(Folder);
        announcements.Write(new Announcement(OldestBuild: 7));
        Assert.Equal(7, announcements.Find().OldestBuild);
        // Not complete JSON, so there is nothing to read from it and the 7 has to stay in force.
        File.WriteAllText(Path.Combine(Folder, "announcement.json"), "{");
        for (var i = 0; i < 3; i++)
        {
            // A little more than the second between two readings, so that each round really reads
            // the broken file again. Three readings may still lead to only one error.
            Thread.Sleep(1100);
            Assert.Equal(7, announcements.Find().OldestBuild);
        }

        Assert.StartsWith("announcement.json(1): ", Assert.Single(_errors));
        _errors.Clear();
        // Correct JSON with an unknown field this time. It is a new mistake and so is told,
        // although the file was already broken before.
        File.WriteAllText(Path.Combine(Folder, "announcement.json"), """{"RestsUntil": 0, "OldestBuidl": 8}""");
        Thread.Sleep(1100);
        announcements.Find();
        Assert.Equal("announcement.json(1): there is no field \"OldestBuidl\"; did you mean \"OldestBuild\"?", Assert.Single(_errors));
        _errors.Clear();
        // Capitals in the names do not matter: both fields are read, without a message. The
        // comparison below is by value, since announcements are records.
        File.WriteAllText(Path.Combine(Folder, "announcement.json"), """{"restsuntil": 5, "oldestBuild": 9}""");
        Thread.Sleep(1100);
        Assert.Equal(new Announcement(5, 9), announcements.Find());
        Assert.Empty(_errors);
    }

    /// <summary>Whether a message is about the mistyped name in this file.</summary>
    private static bool Names(string mistake, string file) => mistake.StartsWith($"{file}(", StringComparison.Ordinal) && mistake.Contains($"\"{Name}\"", StringComparison.Ordinal);

    /// <summary>
    /// Decides both which files are spoilt and which are expected in the messages, so the two
    /// cannot drift apart.
    /// </summary>
    private static bool IsEdited(string path) => Path.GetExtension(path) == ".json" && Path.GetFileName(path) != Languages;

    /// <summary>Adds an unknown name to the first message of a file.</summary>
    private static string Mistype(string path) => FirstBrace().Replace(File.ReadAllText(path), $$"""{"{{Name}}": 1, """, 1);

    /// <summary>
    /// Group 1 is the example without its fences and the line breaks next to them. The lazy group
    /// ends at the first closing fence, so each block gives its own match.
    /// </summary>
    [GeneratedRegex("```json\\n(.*?)\\n```", RegexOptions.Singleline)]
    private static partial Regex Example();

    /// <summary>
    /// Mistype replaces only the first match: {"a": 2} becomes {"mistyped": 1, "a": 2}. In a file
    /// that is a list, the first object in it gets the name.
    /// </summary>
    [GeneratedRegex(@"\{")]
    private static partial Regex FirstBrace();
}
