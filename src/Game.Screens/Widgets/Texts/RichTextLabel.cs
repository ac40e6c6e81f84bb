using System.Text;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A text with placeholders, each written as @, that are filled one by one.</summary>
public sealed partial class RichTextLabel : UiBehaviour
{
    private const char Hole = '@';

    private readonly List<string> _tokens = [];

    [Field] public partial string RichTextString { get; set; } = "";

    /// <summary>Fills a placeholder. Those not filled yet are empty.</summary>
    public void SetStringToken(int index, string token)
    {
        OnRichTextStringChanged();
        _tokens[index] = token;
        var (text, next) = (new StringBuilder(), 0);
        foreach (var letter in RichTextString)
        {
            if (letter == Hole)
                text.Append(_tokens[next++]);
            else
                text.Append(letter);
        }

        GetComponent<Text>()!.Value = text.ToString();
    }

    /// <summary>Keeps the values of the placeholders when the text changes.</summary>
    partial void OnRichTextStringChanged()
    {
        var holes = RichTextString.Count(Hole);
        if (_tokens.Count > holes)
            _tokens.RemoveRange(holes, _tokens.Count - holes);

        while (_tokens.Count < holes)
            _tokens.Add("");
    }
}
