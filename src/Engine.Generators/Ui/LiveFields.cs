using System.Linq;
using System.Text;
using Engine.Generators.Fields;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Ui;

/// <summary>Finds fields that bindings can change at run time, because a property informs the component of the change.</summary>
internal static class LiveFields
{
    /// <summary>The name of the property for a field; null if content can set the field only before the object is in use.</summary>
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

    /// <summary>Generates the code that sets fields through their properties.</summary>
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

    /// <summary>Whether a change at run time must use the property, because content sets the field without informing the component.</summary>
    private static bool HasOwnWay(ISymbol field) => field is IFieldSymbol ? field.LiveProperty() != null : FieldProperty.IsWritten(field);
}
