using System.Text;
using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>Joins Arabic letters to words, for labels that draw letter by letter, from right to left.</summary>
public static partial class ArabicShaper
{
    private const char FirstForm = '\ufe80';
    private const char Lam = 'ل';
    private const char Stretch = 'ـ';

    // The letters in the order of their drawn forms, each with its number of forms: alone, at the end, at the beginning, in the middle.
    private const string Letters = "ء1آ2أ2ؤ2إ2ئ4ا2ب4ة2ت4ث4ج4ح4خ4د2ذ2ر2ز2س4ش4ص4ض4ط4ظ4ع4غ4ف4ق4ك4ل4م4ن4ه4و2ى2ي4";

    // The letters that merge with a preceding lam, each with the isolated form of the pair.
    private static readonly Dictionary<char, char> AfterLam = new() { ['آ'] = '\ufef5', ['أ'] = '\ufef7', ['إ'] = '\ufef9', ['ا'] = '\ufefb' };

    private static readonly Dictionary<char, (char First, int Count)> Forms = ReadForms();

    /// <summary>Returns the text in the order for drawing from right to left. Words and numbers of other scripts are reversed.</summary>
    public static string Shape(string text) => Foreign.Replace(Join(VowelMarks.Replace(text, "")), static match => Reverse(match.Value));

    private static string Join(string text)
    {
        var joined = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            var letter = text[i];
            var follows = i > 0 && JoinsNext(text[i - 1]);
            if (letter == Lam && i + 1 < text.Length && AfterLam.TryGetValue(text[i + 1], out var both))
            {
                joined.Append((char)(both + (follows ? 1 : 0)));
                i++;
            }
            else if (Forms.TryGetValue(letter, out var form))
            {
                var leads = form.Count == 4 && i + 1 < text.Length && JoinsPrevious(text[i + 1]);
                joined.Append((char)(form.First + (follows && form.Count > 1 ? 1 : 0) + (leads ? 2 : 0)));
            }
            else
                joined.Append(letter);
        }

        return joined.ToString();
    }

    private static bool JoinsNext(char letter) => letter == Stretch || (Forms.TryGetValue(letter, out var form) && form.Count == 4);

    private static bool JoinsPrevious(char letter) => letter == Stretch || (Forms.TryGetValue(letter, out var form) && form.Count > 1);

    private static string Reverse(string text)
    {
        var letters = text.ToCharArray();
        Array.Reverse(letters);
        return new string(letters);
    }

    private static Dictionary<char, (char First, int Count)> ReadForms()
    {
        var forms = new Dictionary<char, (char First, int Count)>();
        var next = FirstForm;
        for (var i = 0; i < Letters.Length; i += 2)
        {
            var count = Letters[i + 1] - '0';
            forms.Add(Letters[i], (next, count));
            next += (char)count;
        }

        return forms;
    }

    [GeneratedRegex("[\u064b-\u065f\u0670]")]
    private static partial Regex VowelMarks { get; }

    [GeneratedRegex(@"[0-9A-Za-z\u00c0-\u024f]+([ .,:'/+%-]+[0-9A-Za-z\u00c0-\u024f]+)*")]
    private static partial Regex Foreign { get; }
}
