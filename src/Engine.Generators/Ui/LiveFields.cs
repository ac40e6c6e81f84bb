using System.Linq;
using System.Text;
using Engine.Generators.Fields;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Ui;

/// <summary>Fields that can follow a value while the game runs, because a property lets the component know of it.</summary>
internal static class LiveFields
{
    /// <summary>The name of the property that a field stands behind; none when content can only set it beforehand.</summary>
    public static string? LiveProperty(this ISymbol field)
    {
        if (field is IPropertySymbol)
            return field.Name;

        var bare = field.Name.TrimStart('_');
        var name = char.ToUpperInvariant(bare[0]) + bare.Substring(1);
        return field.ContainingType.GetMembers(name).OfType<IPropertySymbol>().Any(property =>
            property is { IsStatic: false, SetMethod.IsInitOnly: false } && SymbolEqualityComparer.Default.Equals(property.Type, ((IFieldSymbol)field).Type))
            ? name
            : null;
    }

    /// <summary>Writes what sets them; a component's marked properties are set the same way at any time.</summary>
    public static bool WriteChanger(StringBuilder code, string target, ISymbol[] fields)
    {
        if (!fields.Any(HasOwnWay))
            return false;

        code.Append($"private static void Change(object owner, int index, object value)\n{{\n{target}\nswitch (index)\n{{\n");
        for (var i = 0; i < fields.Length; i++)
        {
            if (HasOwnWay(fields[i]))
                code.Append($"case {i}: target.{fields[i].LiveProperty()} = ({CopyExpression.TypeOf(fields[i]).Code()})value; break;\n");
        }

        code.Append("default: Set(owner, index, value); break;\n}\n}\n");
        return true;
    }

    /// <summary>Content fills these in without anybody hearing of it, so that later changes need a way of their own.</summary>
    private static bool HasOwnWay(ISymbol field) => field is IFieldSymbol ? field.LiveProperty() != null : FieldProperty.IsWritten(field);
}
