/*
 * Turns the attributes of one model element into typed values: texts, flags, numbers, vectors,
 * places and colours. The readers go through Text or Has, which note the requested name in _known,
 * and a malformed value is raised as a ContentException with the element's line. The colour table
 * is shared with the model's other elements: DefineColors fills it and Color looks names up in it.
 * Finish must come last, once the caller has read what it needs, because it treats an attribute
 * not yet taken as unknown.
 */
using System.Globalization;
using System.Numerics;

namespace Engine.Sculpting;

/// <summary>One element of a model's text.</summary>
public sealed class SculptureElement(ContentElement element, Dictionary<string, Color32> colors)
{
    /// <summary>The names of all attributes that were read, from which the message about a misspelt attribute takes its proposal.</summary>
    private readonly List<string> _known = [];

    public string Type => element.Name;

    public string Text(string name, string fallback = "")
    {
        _known.Add(name);
        return element.Take(name) ?? fallback;
    }

    public bool Has(string name)
    {
        _known.Add(name);
        return element.Peek(name) != null;
    }

    public bool Flag(string name) => Text(name) switch
    {
        "" or "false" => false,
        "true" => true,
        var other => throw Fault($"{name}=\"{other}\" is neither true nor false"),
    };

    /// <summary>
    /// An attribute that is present but empty is a fault here, because Numbers gets no fallback.
    /// Numbers after the first are ignored.
    /// </summary>
    public float Number(string name, float fallback) => Has(name) ? Numbers(name)[0] : fallback;

    /// <summary>
    /// The result is never empty: a missing or empty attribute gives the fallback or, if there is
    /// none, a fault. Callers rely on this when they take the first and last number without a
    /// check.
    /// </summary>
    public float[] Numbers(string name, params float[] fallback)
    {
        var text = Text(name);
        return text.Length == 0 && fallback.Length > 0 ? fallback : Numbers(name, text);
    }

    /// <summary>Reads three numbers; a single number stands for all three.</summary>
    public Vector3 Vector(string name, Vector3 fallback = default)
    {
        if (!Has(name))
            return fallback;

        return Numbers(name) switch
        {
            [var all] => new Vector3(all),
            [var x, var y, var z] => new Vector3(x, y, z),
            _ => throw Fault($"{name} needs one or three numbers"),
        };
    }

    public Quaternion Turn(string name) => Rotation.FromEuler(Vector(name));

    /// <summary>Reads a position; if only X and Y are given, the point lies on the front of the body.</summary>
    public Vector3 Place(string name, Sculpture sculpture) => Place(name, Numbers(name), sculpture);

    /// <summary>
    /// Commas separate the points and spaces the numbers: "0 1 0, 0.2 1" gives one full position
    /// and one on the body's front. An empty part, as after a trailing comma, is a fault.
    /// </summary>
    public Vector3[] Places(string name, Sculpture sculpture) =>
        [.. Text(name).Split(',').Select(part => Place(name, Numbers(name, part), sculpture))];

    public Color32 Color(string name, Color32 fallback)
    {
        var text = Text(name);
        if (text.Length == 0)
            return fallback;
        if (text == "none")
            return default;
        if (colors.TryGetValue(text, out var named))
            return named;
        if (text[0] == '#' && Engine.Color.TryParse(text, out var color))
            return color;

        throw Fault($"{name}=\"{text}\" is neither a colour of this model nor one such as #f0a93a", Spelling.Hint(text, colors.Keys));
    }

    /// <summary>Defines every attribute as a colour with the attribute's name, unless the name is already defined.</summary>
    public void DefineColors()
    {
        ContentException? fault = null;
        foreach (var attribute in element.Attributes)
        {
            var color = default(Color32);
            try
            {
                color = Color(attribute.Name, default);
            }
            catch (ContentException exception)
            {
                // A colour that cannot be read is still defined, with the default value, so that
                // elements using its name do not fail as well. The first fault waits until the
                // remaining names are defined.
                fault ??= exception;
            }

            // Adding inside the loop lets an attribute refer to an earlier one: after
            // skin="#f0a93a", hand="skin" gives the same colour.
            colors.TryAdd(attribute.Name, color);
        }

        if (fault != null)
            throw fault;
    }

    /// <summary>Reports attributes that no code has asked for.</summary>
    public void Finish()
    {
        if (element.Attributes.Find(static attribute => !attribute.IsTaken) is { } unknown)
            throw Fault($"<{Type}> has no attribute \"{unknown.Name}\"", Spelling.Hint(unknown.Name, _known));
    }

    /// <summary>
    /// Creates the exception but leaves throwing it to the caller. A spelling hint passed as the
    /// end replaces the full stop.
    /// </summary>
    public ContentException Fault(string what, string end = ".") => new(element.Line, what + end);

    private Vector3 Place(string name, float[] numbers, Sculpture sculpture) => numbers switch
    {
        [var x, var y] => sculpture.FrontAt(x, y),
        [var x, var y, var z] => new Vector3(x, y, z),
        _ => throw Fault($"{name} needs two or three numbers"),
    };

    private float[] Numbers(string name, string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            // The invariant culture keeps the dot as the decimal separator, whatever the language
            // settings of the machine.
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                throw Fault($"{name}=\"{text}\" holds something that is no number");
        }

        return numbers.Length > 0 ? numbers : throw Fault($"{Type} needs {name}");
    }
}
