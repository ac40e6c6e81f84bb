using System.ComponentModel;

namespace Game.Platform.Cheats;

/// <summary>Selects the page of the debug console. These entries are always listed.</summary>
public sealed partial class DebugOptions
{
    private const string MenuSetup = "Menu Setup";

    private static readonly string[] Pages = [DebugPages.Cheats, DebugPages.QA, DebugPages.China];

    [Dependency] private partial DebugConsole Console { get; }

    /// <summary>The selected page.</summary>
    [Category(MenuSetup), Bind] public partial string CurrentMenu { get; set; } = "";

    [Category(MenuSetup)] public void Cheats() => Choose(DebugPages.Cheats);
    [Category(MenuSetup), DisplayName("QA")] public void QA() => Choose(DebugPages.QA);
    [Category(MenuSetup)] public void China() => Choose(DebugPages.China);

    /// <summary>Lists the first page.</summary>
    [Browsable(false)]
    public void Begin()
    {
        Console.Add(this);
        Console.Show(DebugPages.QA);
        Console.Show(DebugPages.China);
    }

    /// <summary>Lists a page in place of the present one.</summary>
    public void Choose(string page)
    {
        if (CurrentMenu == page)
            return;

        foreach (var other in Pages.Where(other => other != page))
            Console.Hide(other);

        Console.Show(page);
        CurrentMenu = page;
    }
}
