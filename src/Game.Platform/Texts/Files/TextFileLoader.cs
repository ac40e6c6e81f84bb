/*
 * Parses text files line by line into one table per language, and reports mistakes with their line
 * numbers. Load handles a single file: ReadKey and ReadText fill it, then Check compares the
 * languages of each key. FindProblems looks across the files of a bundle for what one file cannot
 * show. Both depend on the ids in Data.MetaDataLanguageInfos, so a mistake in that list would make
 * good texts look wrong; FindMistakeInLanguages detects this, and the reports are then marked as
 * consequences.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>Reads texts from lines with a key, each followed by lines such as "  en: Fox", one for every language.</summary>
[ContentLoader(TextFile.Extension)]
internal sealed partial class TextFileLoader : IFileLoader, IContentCheck
{
    [Dependency] private static partial DataHolder Data { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>The former folder of all texts, one file for each language. Texts now lie beside the content that they belong to.</summary>
    private const string OldFolder = "localization";

    public EngineObject Load(byte[] content, ContentReader reader)
    {
        // The tables of a TextFile are created from the listed ids in its constructor, so the list
        // must be read first.
        DataLoader.LoadMetaData();
        var file = new TextFile(reader.File, Data.MetaDataLanguageInfos.Select(static language => language.Id));
        // Without languages every text would be reported, so one consequence replaces them all.
        if (file.Languages.Count == 0)
        {
            reader.ReportConsequence(1, "There are no languages.");
            return file;
        }

        // The search reads all text files of the bundle, so it runs only at the first language
        // problem, and once per file at most.
        var isListWrong = new Lazy<bool>(() => FindMistakeInLanguages(reader.Bundle) != null);
        string? key = null;
        var number = 0;
        foreach (var line in new TextAsset(content).Text.AsSpan().EnumerateLines())
        {
            number++;
            // Only a # in the first column starts a comment. Skipped lines still count, which
            // keeps the reported numbers right.
            if (line.IsWhiteSpace() || line[0] == '#')
                continue;

            var isIndented = char.IsWhiteSpace(line[0]);
            // An unindented "en: Fox" is taken as a text if en is listed. It is reported for its
            // indentation but still read, so that it does not also count as a bad key and a
            // missing text.
            var isText = isIndented || (line.IndexOf(':') is > 0 and var colon && file.Languages.ContainsKey(line[..colon].ToString()));
            if (isText && !isIndented)
                reader.Report(number, "Texts are indented, below their key.");

            // After a refused key, key is null: the texts below are still checked for their
            // language but not stored.
            if (isText)
                ReadText(file, key, line.Trim(), number, ReportLanguage, reader);
            else
                key = ReadKey(file, line.TrimEnd().ToString(), number, reader);
        }

        // Waits until all lines are read, since the texts of a key are complete only then.
        foreach (var (written, place) in file.Lines)
            Check(file, written, place, ReportLanguage, reader);

        return file;

        void ReportLanguage(int line, string text)
        {
            if (isListWrong.Value)
                reader.ReportConsequence(line, text);
            else
                reader.Report(line, text);
        }
    }

    /// <summary>
    /// The same search also runs in FileProvider.ReadBuiltTexts, which logs its results.
    /// </summary>
    public IEnumerable<ContentProblem> Check(Bundle bundle) => FindProblems(bundle, bundle.LoadAll<TextFile>(TextFile.Extension));

    /// <summary>Finds keys that occur in several files, and texts in the former folder, which is no longer read.</summary>
    public static List<ContentProblem> FindProblems(Bundle bundle, List<TextFile> files)
    {
        var problems = new List<ContentProblem>();
        // Fewer files than paths means that some were not loaded, and only then is the list of
        // languages suspected.
        if (files.Count < TextFile.FindPaths(bundle).Count() && FindMistakeInLanguages(bundle) is { } mistake)
            problems.Add(mistake);

        var known = new Dictionary<string, TextFile>();
        foreach (var file in files)
        {
            foreach (var (key, line) in file.Lines)
            {
                // The first file with a key keeps it in known, so each later one is reported with
                // the place of the first.
                if (!known.TryAdd(key, file))
                    problems.Add(new ContentProblem(file.Path, line, $"The key \"{key}\" stands in {known[key].Path}({known[key].Lines[key]}), too."));
            }
        }

        foreach (var language in Data.MetaDataLanguageInfos)
        {
            var name = $"{OldFolder}/{language.Id}";
            if (bundle.Load<TextAsset>(name) is not { } table)
                continue;

            // Lists only keys that no loaded text file has, as those would be lost with the table.
            // The result is null if the table cannot be read.
            var homeless = JsonApi.DeserializeLanguage(table.Text)?.Keys.Where(key => key != LanguageData.VersionKey && !known.ContainsKey(key));
            problems.Add(new ContentProblem(
                name + ".json", 1,
                "Nothing reads this table. Texts stand beside what they belong to, all languages of a key together, such as those of the fox in animals/fox/fox.texts. "
                    + $"Delete the table after moving what is only here: {string.Join(", ", homeless ?? ["(it is broken)"])}."));
        }

        return problems;
    }

    /// <summary>Finds a mistake in the list of languages because of which all texts look wrong: it is broken, or a language is mistyped.</summary>
    private static ContentProblem? FindMistakeInLanguages(Bundle bundle)
    {
        string[] listed = [.. Data.MetaDataLanguageInfos.Select(static language => language.Id)];
        if (listed.Length == 0)
            return Blame("build_time_languages", $"This list of languages cannot be read. It needs \"build_time_languages\" and \"{LanguageData.VersionKey}\".");

        // Searches the raw text, so that files which failed to load count too.
        var written = TextFile.FindPaths(bundle).SelectMany(path => Language.Matches(new TextAsset(bundle.ReadFile(path)!).Text)).Select(static found => found.Groups[1].Value).ToHashSet();
        string[] unlisted = [.. written.Except(listed)];
        // A typing mistake needs both sides. With en and dd listed but en and de written, dd is
        // blamed and de is offered for the hint. If fr is listed and merely unused, nothing is
        // unlisted, and the missing texts count as mistakes of their own.
        return unlisted.Length > 0 && listed.Except(written).FirstOrDefault() is { } unused
            ? Blame(unused, $"No text is in \"{unused}\"{ContentProblem.Hint(unused, unlisted)}")
            : null;
    }

    private static ContentProblem Blame(string word, string text) =>
        Assets.Main.Blame(FileProvider.MetaDataName, word, text) ?? new ContentProblem(Assets.Main.FindPath(FileProvider.MetaDataName) ?? FileProvider.MetaDataName, 1, text);

    /// <returns>None if the key is invalid or repeated.</returns>
    private static string? ReadKey(TextFile file, string key, int line, ContentReader reader)
    {
        if (!key.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-'))
            reader.Report(line, $"\"{key}\" is no key: those consist of letters, digits, _ and -.");
        else if (!file.Lines.TryAdd(key, line))
            reader.Report(line, $"The key \"{key}\" stands in line {file.Lines[key]}, too.");
        else
            return key;

        return null;
    }

    /// <param name="reportLanguage">Receives problems that may come from a wrong list of languages.</param>
    private static void ReadText(TextFile file, string? key, ReadOnlySpan<char> line, int number, Action<int, string> reportLanguage, ContentReader reader)
    {
        // Only the first colon separates, so "en: Time: 5" gives the text "Time: 5".
        var colon = line.IndexOf(':');
        var language = colon < 0 ? "" : line[..colon].ToString();
        if (!file.Languages.TryGetValue(language, out var table))
        {
            reportLanguage(number, $"A text begins with its language: {string.Join(", ", file.Languages.Keys.Select(static id => id + ":"))}.");
            // Takes the key out of the final check, which would otherwise report the same mistake
            // again as a missing text.
            file.Lines.Remove(key ?? "");
        }
        else if (key != null && !table.TryAdd(key, line[(colon + 1)..].Trim().ToString().Replace("\\n", "\n", StringComparison.Ordinal)))
            reader.Report(number, $"\"{key}\" has two texts in {language}.");
    }

    /// <inheritdoc cref="ReadText"/>
    private static void Check(TextFile file, string key, int line, Action<int, string> reportLanguage, ContentReader reader)
    {
        // Set by the first language whose braces are right; later languages are compared with it.
        long? expected = null;
        foreach (var (language, table) in file.Languages)
        {
            // An empty text counts as missing.
            if (table.GetValueOrDefault(key) is not { Length: > 0 } text)
            {
                reportLanguage(line, $"\"{key}\" has no text in {language}.");
                continue;
            }

            var marks = Marks(text);
            if (marks == null)
                reader.Report(line, $"\"{key}\" has a single brace in {language}; one that is shown is written twice.");
            else if (marks != (expected ??= marks))
                reader.Report(line, $"The tokens and tags of \"{key}\" differ between its languages.");
        }
    }

    /// <summary>Returns a checksum of the text's tokens and tags, whatever their order. None if the braces are wrong.</summary>
    private static long? Marks(string text)
    {
        // Most plain texts need neither the parser nor the pattern; 0 is also the sum for a text
        // without marks.
        if (text.AsSpan().IndexOfAny('{', '}', '<') < 0)
            return 0;

        try
        {
            // Used only for its exception: a lone brace throws, while a doubled one passes.
            CompositeFormat.Parse(text);
        }
        catch (FormatException)
        {
            return null;
        }

        var sum = 0L;
        // Adding makes the order irrelevant but not the number: "{0} of {1}" equals "{1}: {0}",
        // while a second {0} changes the sum. String hashes differ between runs of the program, so
        // the sum must not be stored.
        foreach (var mark in Mark.EnumerateMatches(text))
            sum += string.GetHashCode(text.AsSpan(mark.Index, mark.Length));

        return sum;
    }

    /// <summary>The language of a text, such as "en" in "  en: Fox".</summary>
    [GeneratedRegex(@"^[ \t]+([\w-]+):", RegexOptions.Multiline)]
    private static partial Regex Language { get; }

    /// <summary>
    /// Matches the whole mark with its format or value, so {0:N1} and {0} count as different, as do
    /// &lt;size=20&gt; and &lt;size=30&gt;.
    /// </summary>
    [GeneratedRegex(@"\{\d+[^}]*\}|</?(b|size|color)[^>]*>")]
    private static partial Regex Mark { get; }
}
