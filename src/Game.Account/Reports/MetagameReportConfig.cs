using Protos;

namespace Game.Account.Reports;

/// <summary>For what a player can be reported.</summary>
public sealed class MetagameReportConfig
{
    private const string Prefix = "reason_type_";

    private ConfigReport _config = new();

    public void UpdateConfig(ConfigReport? config) => _config = config ?? new ConfigReport();

    public bool IsReason(string key) => _config.Reasons.ContainsKey(key);

    /// <summary>The reasons by the keys under which screens show them.</summary>
    public IReadOnlyDictionary<string, string> GetReasons() => _config.Reasons.ToDictionary(static reason => Prefix + reason.Key, static reason => reason.Value);

    /// <summary>The key by which the server knows a reason.</summary>
    public static string GetReasonKeyWithoutPrefix(string reasonKey) => reasonKey.StartsWith(Prefix, StringComparison.Ordinal) ? reasonKey[Prefix.Length..] : reasonKey;
}
