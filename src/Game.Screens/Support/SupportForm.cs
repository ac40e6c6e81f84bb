using Game.Platform.Texts;

namespace Game.Screens.Support;

/// <summary>All that players can write about.</summary>
public sealed partial class CustomerSupportFormConfiguration : DataAsset
{
    [Field] public List<SupportForm> Forms { get; private set; } = [];
}

/// <summary>What players are asked who write about one thing.</summary>
public sealed partial class SupportForm : DataAsset
{
    [Field] public long Number { get; set; }
    [Field, TextKey] public string Label { get; set; } = "";
    /// <summary>What players read before the questions where the trouble may be the servers', beside a link to <see cref="OperatorPages.Status"/>. Without such a page it does not show.</summary>
    [Field, TextKey] public string Notice { get; set; } = "";

    [Field] public List<SupportField> Fields { get; private set; } = [];
}

/// <summary>A question to a player who writes.</summary>
public sealed partial class SupportField : DataAsset
{
    [Field] public long Number { get; set; }
    [Field, TextKey] public string Label { get; set; } = "";
    [Field, TextKey] public string Description { get; set; } = "";

    /// <summary>What he can choose from, as the help desk knows it; without any, he writes.</summary>
    [Field] public List<string> Options { get; private set; } = [];
}
