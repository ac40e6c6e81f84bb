using Game.Platform.Texts;

namespace Game.Screens.Support;

/// <summary>All forms of the support, one for each subject.</summary>
public sealed partial class CustomerSupportFormConfiguration : DataAsset
{
    [Field] public List<SupportForm> Forms { get; private set; } = [];
}

/// <summary>The questions about one subject.</summary>
public sealed partial class SupportForm : DataAsset
{
    [Field] public long Number { get; set; }
    [Field, TextKey] public string Label { get; set; } = "";
    /// <summary>
    /// Key of a notice before the questions, for problems that the servers may cause. It comes with a link to <see cref="OperatorPages.Status"/>, and is
    /// hidden without such a page.
    /// </summary>
    [Field, TextKey] public string Notice { get; set; } = "";

    [Field] public List<SupportField> Fields { get; private set; } = [];
}

/// <summary>A question of a form.</summary>
public sealed partial class SupportField : DataAsset
{
    [Field] public long Number { get; set; }
    [Field, TextKey] public string Label { get; set; } = "";
    [Field, TextKey] public string Description { get; set; } = "";

    /// <summary>The possible answers, by their names in the support's system. If there are none, the player types the answer.</summary>
    [Field] public List<string> Options { get; private set; } = [];
}
