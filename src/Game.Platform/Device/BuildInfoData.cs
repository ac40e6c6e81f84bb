/*
 * Parses the text form of a build's version data into an immutable record and writes it back in
 * the same form. Load checks the header, then passes each line that has a colon to With, which
 * returns a changed copy. ToString writes the keys that With reads, so a new property needs an
 * entry in both.
 */
namespace Game.Platform.Device;

/// <summary>The version data of a build.</summary>
public sealed record BuildInfoData
{
    private const string Header = "[BuildInfo]";

    public string AppVersion { get; init; } = "";
    public string BuildNumber { get; init; } = "";
    public string BuildDate { get; init; } = "";
    public bool IsRetail { get; init; }
    public bool IsEngineDevelopment { get; init; }
    public string CompanyName { get; init; } = "";
    public string ProductName { get; init; } = "";
    public string BundleIdentifier { get; init; } = "";

    /// <summary>Reads the text form: a header, then a name, a colon and a value on each line.</summary>
    public static BuildInfoData Load(string text)
    {
        // Split returns at least one element, so empty text also ends in the FormatException.
        var lines = text.Split('\n');
        if (lines[0].TrimEnd('\r') != Header)
            throw new FormatException("Not a BuildInfo");

        var data = new BuildInfoData();
        foreach (var line in lines.AsSpan(1))
        {
            // Only the first colon separates: "BuildDate: 10:30" gives the value "10:30". Trim
            // also removes a trailing carriage return.
            if (line.IndexOf(':') is var colon and >= 0)
                data = data.With(line[..colon], line[(colon + 1)..].Trim());
        }

        return data;
    }

    public override string ToString() =>
        $"""
        {Header}
        AppVersion: {AppVersion}
        BuildNumber: {BuildNumber}
        BuildDate: {BuildDate}
        IsRetail: {IsRetail}
        IsEngineDevelopment: {IsEngineDevelopment}
        CompanyName: {CompanyName}
        ProductName: {ProductName}
        iPhoneBundleIdentifier: {BundleIdentifier}
        """;

    /// <summary>
    /// Unknown keys change nothing, and the last of repeated keys wins. bool.Parse ignores case but
    /// throws on values such as "1".
    /// </summary>
    private BuildInfoData With(string key, string value) => key switch
    {
        "AppVersion" => this with { AppVersion = value },
        "BuildNumber" => this with { BuildNumber = value },
        "BuildDate" => this with { BuildDate = value },
        "IsRetail" => this with { IsRetail = bool.Parse(value) },
        "IsEngineDevelopment" => this with { IsEngineDevelopment = bool.Parse(value) },
        "CompanyName" => this with { CompanyName = value },
        "ProductName" => this with { ProductName = value },
        "iPhoneBundleIdentifier" => this with { BundleIdentifier = value },
        _ => this,
    };
}
