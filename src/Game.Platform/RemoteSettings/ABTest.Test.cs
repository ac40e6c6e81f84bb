using System.Globalization;
using System.Text.Json.Serialization;

namespace Game.Platform.RemoteSettings;

public static partial class ABTest
{
    /// <summary>The section of the remote configuration with the player's A/B tests.</summary>
    public sealed class Config
    {
        public List<Test>? Tests { get; set; }
    }

    /// <summary>The player's participation in a test.</summary>
    public sealed record Test
    {
        public string Name { get; set; } = "";
        public string Group { get; set; } = "";

        /// <summary>The player's version; negative for a player who does not take part.</summary>
        public int Version { get; set; }

        public string State { get; set; } = "";

        [JsonIgnore] public bool IsFinished => State == "finished";
        [JsonIgnore] public bool IsTrackable => State is not ("noanalytics" or "finished") && Version > 0;
        [JsonIgnore] public string FormatedGroup => string.IsNullOrEmpty(Group) ? "(undef)" : Group;

        public void Burn() => Version = Version > 0 ? -Version : Version;

        public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Name}:{Version}={FormatedGroup}");
    }
}
