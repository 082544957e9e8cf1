/*
 * Shows one tool in a sheet and lets its pages open further pages inside that sheet. Links from
 * the pages go through `open`, handed down by the `OpenPage` context: a calculator's route is put
 * on a local stack, and other routes are passed to the parent, which leaves the sheet. `page`
 * turns the top of the stack, or the tool itself when the stack is empty, into a title and a body.
 */
import type { Href } from 'expo-router';
import { type ComponentType, type ReactNode, useState } from 'react';
import { AIScreen } from '#/calc/assistant/AIScreen';
import { CustomCalcBuilder } from '#/calc/custom/CustomCalcBuilder';
import { CustomCalcRunner } from '#/calc/custom/CustomCalcRunner';
import { OpenPage } from '#/calc/custom/OpenPage';
import { Calculator } from '#/calc/keypad/Calculator';
import { Brick } from '#/calc/materials/Brick';
import { Concrete } from '#/calc/materials/Concrete';
import { Earthwork } from '#/calc/materials/Earthwork';
import { Electrical } from '#/calc/materials/Electrical';
import { Flooring } from '#/calc/materials/Flooring';
import { Material } from '#/calc/materials/Material';
import { Painting } from '#/calc/materials/Painting';
import { Plaster } from '#/calc/materials/Plaster';
import { Plumbing } from '#/calc/materials/Plumbing';
import { Railing } from '#/calc/materials/Railing';
import { ExpenseQuickAdd } from '#/construction/ledger/ExpenseQuickAdd';
import { useTranslation } from '#/i18n';
import { ErrorBoundary } from '#/shell/errors/ErrorBoundary';
import { ToolSheet } from './ToolSheet';
import { type Tool, useToolNames } from './tools';

/**
 * Typed by `Tool`, so a new tool doesn't compile until it has a component here. They are rendered
 * without props.
 */
const TOOLS: Record<Tool, ComponentType> = {
  ai: AIScreen,
  calc: Calculator,
  material: Material,
  expense: ExpenseQuickAdd,
};

/** By route; `name` is the title's key under `material`. */
const CALCULATORS: Record<string, { icon: string; name: string; Page: ComponentType }> = {
  '/excavation': { icon: 'front_loader', name: 'excavation', Page: Earthwork },
  '/concrete': { icon: 'construction', name: 'concrete', Page: Concrete },
  '/brick': { icon: 'grid_view', name: 'brickwork', Page: Brick },
  '/plaster': { icon: 'handyman', name: 'plaster', Page: Plaster },
  '/flooring': { icon: 'grid_on', name: 'flooring', Page: Flooring },
  '/painting': { icon: 'format_paint', name: 'painting', Page: Painting },
  '/railing': { icon: 'fence', name: 'railing', Page: Railing },
  '/plumbing': { icon: 'water_drop', name: 'plumbing', Page: Plumbing },
  '/electrical': { icon: 'lightbulb', name: 'electrical', Page: Electrical },
};

/**
 * `section` matters to a new calculator: it is passed on to the builder.
 */
type Entry = { route: string; id?: string; section?: string };

/**
 * A string is taken whole as the route and yields no id. A saved calculator must therefore be
 * opened with an object: { pathname: '/custom/[id]', params: { id: 7 } } gives the route
 * '/custom/[id]' and the id '7'.
 */
function entryOf(href: Href): Entry {
  if (typeof href === 'string') return { route: href };
  const { id, section }: Record<string, unknown> = { ...href.params };
  return { route: href.pathname, id: id?.toString(), section: section?.toString() };
}

export type ToolPopupProps = {
  tool: Tool;
  onClose: () => void;
  onNavigateAway: (href: Href) => void;
};

/** One tool in its sheet. The material calculators open each other on a stack of the sheet's own. */
export function ToolPopup({ tool, onClose, onNavigateAway }: ToolPopupProps) {
  const { t } = useTranslation();
  const names = useToolNames();
  // Empty means that the tool itself is shown; the last entry is the visible page.
  const [stack, setStack] = useState<Entry[]>([]);
  // Undefined until a runner reports its title; the calculator's general label is shown meanwhile.
  const [customTitle, setCustomTitle] = useState<string>();
  const top = stack.at(-1);

  function open(href: Href) {
    const entry = entryOf(href);
    // A route counts as hosted if it is a key of `CALCULATORS` or lies under '/custom/'. A route
    // outside both needs a page here before it can open in the sheet.
    const hosted = entry.route in CALCULATORS || entry.route.startsWith('/custom/');
    if (hosted) setStack([...stack, entry]);
    else onNavigateAway(href);
  }
  // A save may end after the user has gone back: it takes no other page with it.
  const leave = () => setStack((now) => now.filter((entry) => entry !== top));

  // The cases go from the tool itself to the material calculators, the runner and last the
  // builder, which takes any '/custom/' entry left over. '/custom/edit' with an id gives 'Edit
  // calculator'; an entry without an id gives 'New calculator'.
  function page(): { icon: string; label: string; body: ReactNode } {
    if (!top) {
      const Body = TOOLS[tool];
      return { ...names[tool], body: <Body /> };
    }
    // '/concrete', for example, finds its page here and is titled with `material.concrete`.
    const calculator = CALCULATORS[top.route];
    if (calculator) {
      const { icon, name, Page } = calculator;
      return { icon, label: t(`material.${name}`), body: <Page /> };
    }
    if (top.route === '/custom/[id]' && top.id) {
      return {
        icon: 'calculate',
        label: customTitle ?? names.calc.label,
        body: (
          <CustomCalcRunner
            idProp={top.id}
            onBack={leave}
            onEdit={(id) => open({ pathname: '/custom/edit', params: { id } })}
            onTitle={setCustomTitle}
          />
        ),
      };
    }
    return {
      icon: 'calculate',
      label: top.id ? 'Edit calculator' : 'New calculator',
      body: <CustomCalcBuilder idProp={top.id} sectionProp={top.section} onDone={leave} />,
    };
  }

  // What remains in `name` is the icon and the label, which the sheet takes as props.
  const { body, ...name } = page();
  // The boundary's key is the depth of the stack, so going forward or back clears an earlier
  // failure. It also mounts the page anew: what was typed into a page and kept in its own state is
  // gone on return. Without a page on the stack, `onBack` is undefined.
  return (
    <ToolSheet {...name} onBack={top && leave} onClose={onClose}>
      <OpenPage value={open}>
        {/* A tool that fails must not take the form under the sheet with it. */}
        <ErrorBoundary key={stack.length} scope="tool">
          {body}
        </ErrorBoundary>
      </OpenPage>
    </ToolSheet>
  );
}
