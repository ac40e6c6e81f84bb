/*
 * Turns a shader's text into a Shader in one run over its lines. Before the first "#vertex" or
 * "#fragment" marker, each line is a directive that sets the queue, a default, a keyword or a
 * pass. From a marker on, lines are copied uninterpreted into that part until the next marker, so
 * directives must come first. Apply builds up a pass setting by setting, and Fault creates the
 * error for a line that is not understood.
 */
using System.Globalization;
using System.Numerics;

namespace Engine.Rendering;

/// <summary>Reads a shader's text: "#queue", "#property", "#keyword" and "#pass" lines, then "#vertex" and "#fragment" parts.</summary>
internal static class ShaderReader
{
    public static Shader Read(string name, string text)
    {
        var queue = RenderQueue.Geometry;
        var passes = new List<ShaderPass>();
        var defaults = new Dictionary<int, Vector4>();
        var keywords = new List<string>();
        var parts = new Dictionary<string, List<string>> { ["#vertex"] = [], ["#fragment"] = [] };
        // Null while directives are read; afterwards the list that receives the source lines.
        List<string>? part = null;

        foreach (var (index, line) in text.Split('\n').Index())
        {
            if (parts.TryGetValue(line.TrimEnd(), out var next))
            {
                // The #line directive keeps the line numbers in the compiler's messages correct.
                part = next;
                part.Add($"#line {index + 2}");
                continue;
            }

            if (part != null)
            {
                part.Add(line);
                continue;
            }

            // Trimming also removes the carriage return of Windows line endings, so a blank line
            // yields no words.
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            switch (words)
            {
                // The slashes must stand as a word of their own: "// note" is skipped, but
                // "//note" ends in the default case.
                case [] or ["//", ..]:
                    break;
                case ["#queue", var value]:
                    queue = int.Parse(value, CultureInfo.InvariantCulture);
                    break;
                case ["#keyword", var keyword]:
                    keywords.Add(keyword);
                    break;
                case ["#property", var property, .. var values]:
                    defaults[ShaderProperty.ToId(property)] = ReadVector(values);
                    break;
                case ["#pass", var pass, .. var settings]:
                    // Settings apply from left to right, each to the result of the one before, so
                    // the last of two equal keys wins.
                    passes.Add(settings.Aggregate(new ShaderPass(pass), (result, setting) => Apply(index + 1, result, setting)));
                    break;
                default:
                    throw Fault(index + 1, $"\"{line.Trim()}\" is not understood");
            }
        }

        // A text without "#pass" lines still gets one pass, with the default settings of
        // ShaderPass.
        return new Shader(name)
        {
            RenderQueue = queue,
            Passes = passes.Count > 0 ? passes : [new ShaderPass("Forward")],
            Defaults = defaults,
            Keywords = keywords,
            VertexText = string.Join('\n', parts["#vertex"]),
            FragmentText = string.Join('\n', parts["#fragment"]),
        };
    }

    private static Vector4 ReadVector(string[] values)
    {
        Span<float> numbers = stackalloc float[4];
        // Values after the fourth are ignored.
        for (var i = 0; i < Math.Min(4, values.Length); i++)
            numbers[i] = float.Parse(values[i], CultureInfo.InvariantCulture);

        return new Vector4(numbers);
    }

    /// <summary>
    /// Returns a changed copy of the pass. A setting needs exactly one equals sign, and a value
    /// that fails to parse falls through to the fault: "cull=front" sets Front, while "cull=side"
    /// throws.
    /// </summary>
    private static ShaderPass Apply(int line, ShaderPass pass, string setting) =>
        setting.Split('=') switch
        {
            ["light", var value] => pass with { LightMode = value },
            ["cull", var value] when Enum.TryParse<PassCulling>(value, true, out var culling) => pass with { Culling = culling },
            ["blend", var value] when Enum.TryParse<PassBlending>(value, true, out var blending) => pass with { Blending = blending },
            ["depth", var value] when Enum.TryParse<PassDepthTest>(value, true, out var test) => pass with { DepthTest = test },
            ["write", "off"] => pass with { WritesDepth = false },
            ["detail", var value] when int.TryParse(value, CultureInfo.InvariantCulture, out var detail) => pass with { Detail = detail },
            ["needs", var value] => pass with { NeededColor = ShaderProperty.ToId(value) },
            ["define", var value] => pass with { Define = value },
            _ => throw Fault(line, $"pass setting \"{setting}\" is not understood"),
        };

    /// <summary>
    /// Only creates the exception, so callers must throw it; the line counts from 1.
    /// </summary>
    private static ContentException Fault(int line, string what) => new(line, $"Shader line {line}: {what}.");
}
