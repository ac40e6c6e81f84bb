/*
 * Builds a tree of elements in one forward pass over the XML, with a stack of the elements that
 * are still open. Parse owns the stack and hands it to Read, so that after an XmlException Explain
 * can still see which element was open. Other exceptions, such as those of the stream, reach the
 * caller.
 */
using System.Xml;

namespace Engine;

/// <summary>Turns the text of a content file into elements.</summary>
public static class ContentParser
{
    /// <summary>
    /// An element inside 200 open ones is refused, which also bounds the recursion in
    /// ContentElement.Copy.
    /// </summary>
    private const int DeepestLevel = 200;

    private static readonly XmlReaderSettings Settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
    };

    /// <summary>Reads the root element; invalid XML gives null and adds one problem.</summary>
    public static ContentElement? Parse(string file, Stream stream, List<ContentProblem> problems)
    {
        using var reader = XmlReader.Create(stream, Settings);
        var open = new Stack<ContentElement>();
        try
        {
            return Read(reader, open);
        }
        catch (XmlException exception)
        {
            problems.Add(Explain(file, exception, open));
            return null;
        }
    }

    /// <summary>
    /// Describes how to correct the mistake. The XML reader only names the place where it stopped, often far behind the mistake.
    /// </summary>
    private static ContentProblem Explain(string file, XmlException exception, Stack<ContentElement> open)
    {
        // Cuts off the position that the exception appends to its message, because the problem
        // carries the line itself.
        var place = exception.Message.LastIndexOf(" Line ", StringComparison.Ordinal);
        var text = place < 0 ? exception.Message : exception.Message[..place];
        if (open.TryPeek(out var last) && (text.Contains("start tag") || text.Contains("not closed")))
            return new ContentProblem(file, last.Line, $"<{last.Name}> is not closed: it ends with \"/>\", or with </{last.Name}> after all that is in it.");

        if (text.Contains("EntityName"))
            text = "In a text, & is written &amp;.";
        else if (text.Contains("character") || text.Contains("token"))
            text += " Is a quote or a bracket missing before it?";

        return new ContentProblem(file, Math.Max(exception.LineNumber, 1), text);
    }

    private static ContentElement? Read(XmlReader reader, Stack<ContentElement> open)
    {
        var place = (IXmlLineInfo)reader;
        ContentElement? root = null;
        while (reader.Read())
        {
            switch (reader.NodeType)
            {
                case XmlNodeType.Element:
                    var element = new ContentElement(reader.Name, place.LineNumber);
                    if (open.Count >= DeepestLevel)
                        throw new XmlException("Elements are nested too deeply.", null, place.LineNumber, place.LinePosition);

                    // This must be read before the move to the attributes, where the reader no
                    // longer describes the element.
                    var isEmpty = reader.IsEmptyElement;
                    while (reader.MoveToNextAttribute())
                        element.Attributes.Add(new ContentAttribute(reader.Name, reader.Value, place.LineNumber));

                    if (open.TryPeek(out var parent))
                        parent.Children.Add(element);

                    root ??= element;
                    // An empty element gets no EndElement node, so pushing it would make later
                    // pops remove the wrong element.
                    if (!isEmpty)
                        open.Push(element);

                    break;
                case XmlNodeType.EndElement:
                    open.Pop();
                    break;
                case XmlNodeType.Text or XmlNodeType.CDATA:
                    // Text around child elements is joined and trimmed at each step, so "one
                    // <b/>two" gives "onetwo".
                    open.Peek().Text = (open.Peek().Text + reader.Value).Trim();
                    break;
            }
        }

        return root;
    }
}
