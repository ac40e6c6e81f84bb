using Microsoft.CodeAnalysis;

namespace Engine.Generators.Ui;

/// <summary>Finds the attributes of screens and widgets.</summary>
internal static class UiFacts
{
    public const string Screen = "Engine.Ui.ScreenAttribute";
    public const string Bind = "Engine.BindAttribute";
    public const string Widget = "Engine.Ui.WidgetAttribute";
    public const string Part = "Engine.Ui.PartAttribute";

    /// <summary>Whether a template can set the member although it has no FieldAttribute.</summary>
    public static bool IsSetByTemplate(this ISymbol member) =>
        member.FindAttribute(Part) != null
        || (member is IPropertySymbol { SetMethod: { IsInitOnly: false, DeclaredAccessibility: Accessibility.Public } }
            && member.FindAttribute(Bind) != null && member.ContainingType.DerivesFrom("Engine.Component"));
}
