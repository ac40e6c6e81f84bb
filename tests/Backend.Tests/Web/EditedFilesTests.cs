/*
 * Checks how files that an operator edits replace those that came with the server, and which names
 * are refused. The constructor lays out a folder "web" with things that must not be served, and a
 * secret beside it. Some tests ask an EditedFiles object directly, which lets them collect its
 * complaints or swap the fallback for missing files. The others send requests through Ask to a
 * server whose options come from Configure.
 */
using System.Net;
using System.Runtime.Versioning;
using System.Text;
using Backend.Hosting;
using Backend.Web;

namespace Backend.Tests.Web;

public sealed class EditedFilesTests : WebTest
{
    private readonly string _own;

    public EditedFilesTests()
    {
        // The served folder is one level below the temporary one, so that secret.txt lies outside
        // of it and is still deleted with the rest after the test.
        _own = Path.Combine(Folder.FullName, "web");
        Directory.CreateDirectory(Path.Combine(_own, "popups"));
        System.IO.File.WriteAllText(Path.Combine(Folder.FullName, "secret.txt"), "secret");
        System.IO.File.WriteAllText(Path.Combine(_own, ".hidden.txt"), "secret");
        System.IO.File.WriteAllText(Path.Combine(_own, "popups", "summer.json~"), "secret");
        // Both links lead out of the served folder: link.txt straight to the secret, and "up" to
        // the folder that holds it.
        System.IO.File.CreateSymbolicLink(Path.Combine(_own, "link.txt"), "../secret.txt");
        Directory.CreateSymbolicLink(Path.Combine(_own, "up"), "..");
    }

    [Fact]
    public void All_spellings_of_a_file_share_its_memory_where_the_disk_ignores_case()
    {
        // The folder does not exist, so the content comes from the function. It ignores case as
        // such a disk would, but makes a new array for each call, so the same object can only come
        // from memory.
        var files = new EditedFiles(Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid()}"), static name => [.. name.ToLowerInvariant().Select(static letter => (byte)letter)]);
        var party = files.Find("party.gif");
        Assert.Same(party, files.Find("PARTY.gif"));
        // The first spelling is asked for again, because the second must not have pushed it out.
        Assert.Same(party, files.Find("party.gif"));
        Assert.NotSame(party, files.Find("other.gif"));
    }

    [Fact]
    public async Task A_changed_file_counts_at_once_and_an_unchanged_one_is_not_loaded_again()
    {
        var path = Path.Combine(_own, "popups", "夏天.json");
        using (var original = await Ask("popups/夏天.json"))
            Assert.Equal("original", await original.Content.ReadAsStringAsync());

        // The new text counts although the server has just answered this name with the original.
        System.IO.File.WriteAllText(path, "{}");
        using var first = await Ask("popups/夏天.json");
        Assert.Equal(("{}", "application/json"), (await first.Content.ReadAsStringAsync(), first.Content.Headers.ContentType!.MediaType));

        // As a default header, the tag goes with all later requests, also with the last one, where
        // it no longer fits.
        Client.DefaultRequestHeaders.IfNoneMatch.Add(first.Headers.ETag!);
        using (var same = await Ask("popups/夏天.json"))
            Assert.Equal((HttpStatusCode.NotModified, 0), (same.StatusCode, (await same.Content.ReadAsByteArrayAsync()).Length));

        // "[]" is as long as "{}", so a comparison of lengths would miss this change.
        System.IO.File.WriteAllText(path, "[]");
        using var changed = await Ask("popups/夏天.json");
        Assert.Equal("[]", await changed.Content.ReadAsStringAsync());
    }

    [Theory]
    [InlineData("rules.json")]
    [InlineData("popups")]
    [InlineData("")]
    [UnsupportedOSPlatform("windows")]
    public void What_belongs_to_somebody_else_is_told_once_and_what_stood_there_before_holds(string closed)
    {
        // File modes do not exist on Windows, and a privileged process reads in spite of them, so
        // nothing would be closed there.
        Assert.SkipWhen(OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess, "This user may read everything.");
        var (complaints, path) = (new List<string>(), Path.Join(_own, closed).TrimEnd('/'));
        var files = new EditedFiles(_own, static _ => null, complaints.Add);
        Directory.CreateDirectory(Path.Combine(_own, "popups", "summer"));
        Publish("{}");
        // This first reading is needed: it gives the object the contents that it has to fall back
        // on once the path is closed.
        Assert.Equal("{} {} summer", Read());

        Publish("[]");
        var mode = System.IO.File.GetUnixFileMode(path);
        System.IO.File.SetUnixFileMode(path, UnixFileMode.None);
        // Only what lies behind the closed path stays old. With "popups" closed, rules.json
        // already reads "[]", while summer.json keeps "{}" and the subfolder stays listed. Three
        // readings may bring only one complaint.
        for (var i = 0; i < 3; i++)
            Assert.Equal(closed switch { "" => "{} {} summer", "popups" => "[] {} summer", _ => "{} [] summer" }, Read());

        System.IO.File.SetUnixFileMode(path, mode);
        Assert.StartsWith($"{path} cannot be read by ", Assert.Single(complaints));
        // Once the path is open again, the new text counts without a new object.
        Assert.Equal("[] [] summer", Read());

        string Read() => $"{files.FindText("rules.json")} {files.FindText("popups/summer.json")} {string.Join(',', files.FindFolders("popups"))}";

        void Publish(string text)
        {
            System.IO.File.WriteAllText(Path.Combine(_own, "rules.json"), text);
            System.IO.File.WriteAllText(Path.Combine(_own, "popups", "summer.json"), text);
        }
    }

    /// <summary>Each of these names was once treated like a missing file.</summary>
    [Fact]
    public void A_name_that_leads_to_no_file_of_the_folder_is_told_once()
    {
        var complaints = new List<string>();
        var files = new EditedFiles(_own, static _ => "original"u8.ToArray(), complaints.Add);
        Directory.CreateDirectory(Path.Combine(_own, "rules.json"));
        System.IO.File.CreateSymbolicLink(Path.Combine(_own, "lost.json"), "nowhere.json");
        // All four names fall back to the original. A name that is simply missing is the normal
        // case, so there are three complaints for four names, in the order of the first lookups.
        for (var i = 0; i < 3; i++)
            Assert.All(["rules.json", "lost.json", "link.txt", "missing.json"], name => Assert.Equal("original", files.FindText(name)));

        Assert.Equal(
            [
                $"{_own}/rules.json is a folder, and has to be a file.",
                $"{_own}/lost.json is a link to nowhere.json, where there is no file.",
                $"{_own}/link.txt lies elsewhere. Links have to stay within {_own}, so put a copy of the file here.",
            ],
            complaints);

        // An earlier complaint must not shut the name out for good: a proper file in its place
        // counts at once.
        Directory.Delete(Path.Combine(_own, "rules.json"));
        System.IO.File.WriteAllText(Path.Combine(_own, "rules.json"), "own");
        Assert.Equal("own", files.FindText("rules.json"));
    }

    /// <summary>
    /// In these names %2e is a dot, %2f a slash and %5c a backslash. "popups/..%2f..%2fsecret.txt"
    /// would climb from popups to web and from there to the secret. The last four names stay
    /// inside, but stand for a hidden file, a backup copy and folders, and get the same empty 404.
    /// </summary>
    [Theory]
    [InlineData("../secret.txt")]
    [InlineData("%2e%2e/secret.txt")]
    [InlineData("popups/..%2f..%2fsecret.txt")]
    [InlineData("%2fetc/hosts.txt")]
    [InlineData("popups%5c..%5c..%5csecret.txt")]
    [InlineData("link.txt")]
    [InlineData("up/secret.txt")]
    [InlineData(".hidden.txt")]
    [InlineData("popups/summer.json~")]
    [InlineData("popups")]
    [InlineData("")]
    public async Task No_name_leads_out_of_the_folder(string name)
    {
        using var answer = await Ask(name);
        Assert.Equal((HttpStatusCode.NotFound, ""), (answer.StatusCode, await answer.Content.ReadAsStringAsync()));
    }

    /// <summary>
    /// Serves the subfolder instead of the whole temporary folder, and knows one original, which
    /// the test of changed files replaces.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) =>
        options with { Files = new EditedFiles(_own, static name => name == "popups/夏天.json" ? Encoding.UTF8.GetBytes("original") : null) };

    /// <summary>Sends the address as it is written. Otherwise the client itself would resolve "..".</summary>
    private Task<HttpResponseMessage> Ask(string name) =>
        Client.GetAsync(new Uri($"{Client.BaseAddress}files/{name}", new UriCreationOptions { DangerousDisablePathAndQueryCanonicalization = name.All(char.IsAscii) }));
}
