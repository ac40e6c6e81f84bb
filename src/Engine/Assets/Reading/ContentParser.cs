using System.Xml;

namespace Engine;

/// <summary>Turns the text of a content file into elements.</summary>
public static class ContentParser
{
    private const int DeepestLevel = 200;

    private static readonly XmlReaderSettings Settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
    };

    /// <summary>Reads the root element; a text that is no XML gives none and one problem.</summary>
    public static ContentElement? Parse(string file, Stream stream, List<ContentProblem> problems)
    {
        using var reader = XmlReader.Create(stream, Settings);
        try
        {
            return Read(reader);
        }
        catch (XmlException exception)
        {
            problems.Add(new ContentProblem(file, Math.Max(exception.LineNumber, 1), exception.Message));
            return null;
        }
    }

    private static ContentElement? Read(XmlReader reader)
    {
        var place = (IXmlLineInfo)reader;
        var open = new Stack<ContentElement>();
        ContentElement? root = null;
        while (reader.Read())
        {
            switch (reader.NodeType)
            {
                case XmlNodeType.Element:
                    var element = new ContentElement(reader.Name, place.LineNumber);
                    if (open.Count >= DeepestLevel)
                        throw new XmlException("Elements are nested too deeply.", null, place.LineNumber, place.LinePosition);

                    var isEmpty = reader.IsEmptyElement;
                    while (reader.MoveToNextAttribute())
                        element.Attributes.Add(new ContentAttribute(reader.Name, reader.Value, place.LineNumber));

                    if (open.TryPeek(out var parent))
                        parent.Children.Add(element);

                    root ??= element;
                    if (!isEmpty)
                        open.Push(element);

                    break;
                case XmlNodeType.EndElement:
                    open.Pop();
                    break;
                case XmlNodeType.Text or XmlNodeType.CDATA:
                    open.Peek().Text = (open.Peek().Text + reader.Value).Trim();
                    break;
            }
        }

        return root;
    }
}
